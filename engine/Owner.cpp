/*
 * Ties tasks, connections and timers to the life of their owner, and names its type when their
 * work fails.
 */
#include "engine/Owner.h"

#include <algorithm>

#include "engine/Engine.h"

Owner::~Owner() { endWork(); }

void Owner::after(double seconds, std::function<void()> work) {
  constexpr std::size_t MANY = 16;
  // Spent timers are swept out only at sizes 16, 32, 64 and so on, which spares most calls the
  // walk.
  if (_timers.size() >= MANY && std::has_single_bit(_timers.size())) {
    std::erase_if(_timers, [](const Timer& timer) { return !timer.isPending(); });
  }
  _timers.push_back(engine::after(seconds, [type = &typeid(*this), work = std::move(work)] {
    inNameOf([type] { return typeName(*type); }, work);
  }));
}

void Owner::endWork() {
  tasks().end();
  _connections.clear();
  // The list is emptied first, so a timer added meanwhile can't disturb the loop.
  for (Timer& timer : std::exchange(_timers, {})) timer.cancel();
}

void Owner::reportIfBroken(const std::exception_ptr& error, const std::type_info& whose) {
  try {
    std::rethrow_exception(error);
  } catch (const Failure&) {  // the world said no; whoever cares has looked
  } catch (...) {
    EscapedErrors::belongsTo("a task of " + typeName(whose));
    EscapedErrors::report(error);
  }
}
