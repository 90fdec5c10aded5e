#include "base/Task.h"

void Task::moveTo(TaskList& list) {
  leave();
  _list = &list;
  _next = list._first;
  if (_next) _next->_previous = this;
  list._first = this;
  if (list._isEnding) _ending = _isLate = true;
}

void Task::leave() noexcept {
  if (!_list) return;
  (_previous ? _previous->_next : _list->_first) = _next;
  if (_next) _next->_previous = _previous;
  _list = nullptr;
  _previous = _next = nullptr;
}

void Task::end() noexcept {
  leave();  // a guard in its frame may end the same owner's tasks once more
  if (std::exchange(_running, true)) {
    _ending = true;
  } else {
    _frame.destroy();
  }
}

void TaskList::end() noexcept {
  const bool wasEnding = std::exchange(_isEnding, true);
  for (Task* task = _first; task; task = task->_next) task->_ending = true;
  while (_first) _first->end();
  _isEnding = wasEnding;
}

std::size_t TaskList::size() const {
  std::size_t count = 0;
  for (const Task* task = _first; task; task = task->_next) ++count;
  return count;
}

TaskList& TaskList::unowned() {
  thread_local TaskList list;
  return list;
}
