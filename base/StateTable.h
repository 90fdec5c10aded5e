#pragma once

#include <functional>
#include <map>
#include <utility>

// A state and the events that lead from one to the next. An event that the present state does not list does nothing.
template <class S, class Event>
class StateTable {
 public:
  using Transitions = std::map<S, std::map<Event, S>>;

  StateTable(S initial, Transitions transitions, std::function<void(S from, S to)> onChange)
      : _state(std::move(initial)), _transitions(std::move(transitions)), _onChange(std::move(onChange)) {}

  void handle(const Event& event) {
    const auto row = _transitions.find(_state);
    if (row == _transitions.end()) return;
    const auto next = row->second.find(event);
    if (next == row->second.end()) return;
    const S from = std::exchange(_state, next->second);
    if (_onChange) _onChange(from, next->second);
  }
  S state() const { return _state; }

 private:
  S _state;
  const Transitions _transitions;
  std::function<void(S, S)> _onChange;
};
