#include "base/Task.h"

void Task::moveTo(TaskList& list) {
  leave();
  _list = &list;
  _next = list._first;
  if (_next) _next->_previous = this;
  list._first = this;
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

// Who hears of an end may call for the same again. That ends as well, but a loop that never gives up can't hold up the
// end: what it begins last stays, as if it had been called later.
void TaskList::end() noexcept {
  constexpr int ROUNDS = 8;
  for (int round = 0; _first && round < ROUNDS; ++round) {
    for (Task* task = _first; task; task = task->_next) task->_ending = true;
    for (Task* task = _first; task;) {
      const bool isNew = !task->_ending;  // it stands before the others
      if (!isNew) task->end();
      task = isNew ? task->_next : _first;
    }
  }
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
