#include "shell/pictures/onceDrawn.h"

#include "base/Json.h"
#include "common/session/Session.h"
#include "engine/Tasks.h"

namespace shell {

Promise<std::string> onceDrawn(Session& /*session*/, std::function<Promise<std::string>()> ask, int firstPause) {
  constexpr int LONGEST = 7;
  for (int pause = 0; pause <= LONGEST; pause = std::max(pause + 1, firstPause)) {
    co_await wait(pause * pause);
    const Result<std::string> address = co_await ask().outcome();
    if (address.isSuccess() && !address.unwrap().empty()) co_return address.unwrap();
  }
  throw Failure("The picture was never drawn");
}

bool isDrawn(const Json& state) {
  const bool isFinal = state["Final"].boolean() == true || state["thumbnailFinal"].boolean() == true;
  const Json& instead = state["substitutionType"].isNull() ? state["SubstitutionType"] : state["substitutionType"];
  return isFinal && instead.integer().value_or(0) == 0;  // else another picture stands in for it
}

}  // namespace shell
