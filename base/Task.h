#pragma once

#include <coroutine>
#include <cstddef>
#include <utility>

class Task;

// The running coroutines of one owner. Ending it ends each of them where it waits.
class TaskList {
 public:
  TaskList() = default;
  TaskList(const TaskList&) = delete;
  TaskList& operator=(const TaskList&) = delete;
  ~TaskList() { end(); }

  // All at once: none goes on because another one has ended. What is begun for the list meanwhile ends at its first
  // wait; whoever waits for that hears so in a later frame, and holds up nothing by asking again.
  void end() noexcept;
  std::size_t size() const;

  static TaskList& unowned();  // of this thread; its engine ends them when it stops

 private:
  friend class Task;
  Task* _first = nullptr;
  bool _isEnding = false;
};

// Whoever derives from this owns its own coroutines: a member function that is one ends with its object, so `this`
// never dangles. What their frames hold goes after the members of derived classes, unless those end them earlier.
class TaskOwner {
 public:
  TaskList& tasks() const { return _tasks; }

 protected:
  ~TaskOwner() = default;

 private:
  mutable TaskList _tasks;
};

// One coroutine's frame, from its call until it returns or is ended.
class Task {
 public:
  Task(const Task&) = delete;
  Task& operator=(const Task&) = delete;

  void moveTo(TaskList& list);
  void end() noexcept;  // now if it waits, else at its next `co_await`

  // For awaiters.
  bool isEnding() const { return _ending; }
  void resume() {
    if (_ending) return end();
    _running = true;
    _frame.resume();
  }
  bool suspend() noexcept {  // false: it has been ended, and is gone
    if (_ending) {
      _frame.destroy();
      return false;
    }
    _running = false;
    return true;
  }

 protected:
  Task(std::coroutine_handle<> frame, TaskList& list) : _frame(frame) { moveTo(list); }
  ~Task() { leave(); }
  bool isLate() const { return _isLate; }

 private:
  friend class TaskList;
  void leave() noexcept;

  std::coroutine_handle<> _frame;
  TaskList* _list = nullptr;
  Task* _previous = nullptr;
  Task* _next = nullptr;
  bool _running = true;  // or on its way to the end
  bool _ending = false;
  bool _isLate = false;  // begun for a list that was ending
};
