#include "site/Line.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"

namespace site {

void Line::tell(const UserId& person, std::string space, std::string type, Json::Record detail) {
  constexpr double ON_ITS_WAY = 0.1;
  engine::after(ON_ITS_WAY, [this, person, space = std::move(space), type = std::move(type),
                             detail = Json::record(std::move(detail))] {
    if (person == _user) deliver(space, type, detail);
  });
}

void Line::deliver(const std::string& space, const std::string& type, Json detail) {
  ++_events;
  detail.set("Type", type);
  detail.set("SequenceNumber", ++_numbers[space]);
  if (_isOpen) engine::current().host().native.event.fire(space, type, detail.dump());
}

void Line::setOpen(bool isOpen) {
  if (_isOpen == isOpen) return;
  _isOpen = isOpen;
  Json numbers = Json::record();
  for (const auto& [space, number] : _numbers) numbers.set(space, number);
  engine::current().host().native.connection.fire("signalR", isOpen ? "Connected" : "Disconnected",
                                                  std::to_string(_events), numbers.dump());
}

}  // namespace site
