#pragma once

#include <functional>
#include <vector>

#include "base/Promise.h"
#include "engine/Tasks.h"

// What runs for an owner (an object, a component, a program) ends with it: coroutines where they wait, connections,
// timers.
class Owner : public TaskOwner {
 public:
  Owner() = default;
  Owner(const Owner&) = delete;
  Owner& operator=(const Owner&) = delete;

  template <class T>
  void run(const Promise<T>& work) {  // a Failure is silent; any other error that ends it is reported
    if (Task* const task = work.task()) task->moveTo(tasks());
    work.catch_([type = &typeid(*this)](const std::exception_ptr& error) { reportIfBroken(error, *type); });
  }
  template <class... Args, class F>
  void listen(Signal<Args...>& signal, F callback) {
    keep(signal.connect([type = &typeid(*this), callback = std::move(callback)](Args... args) mutable {
      inNameOf([type] { return typeName(*type); }, [&] { callback(std::forward<Args>(args)...); });
    }));
  }
  void keep(Connection connection) { _connections.push_back(std::move(connection)); }
  void later(std::function<void()> work) { after(0, std::move(work)); }
  void after(double seconds, std::function<void()> work);

 protected:
  virtual ~Owner();
  void endWork();  // all of it, now

 private:
  static void reportIfBroken(const std::exception_ptr& error, const std::type_info& whose);

  std::vector<Connection> _connections;
  std::vector<Timer> _timers;
};
