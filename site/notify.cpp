#include "site/notify.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"

namespace site {

void notify(std::string space, std::string type, Json::Record detail) {
  constexpr double ON_ITS_WAY = 0.1;
  detail.insert(detail.begin(), {"Type", type});
  engine::after(ON_ITS_WAY,
                [space = std::move(space), type = std::move(type), text = Json::record(std::move(detail)).dump()] {
                  engine::current().host().native.event.fire(space, type, text);
                });
}

}  // namespace site
