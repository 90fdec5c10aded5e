#pragma once

#include <memory>
#include <vector>

class Session;

namespace shell {

// What works for the signed-in user registers itself, in its own source. It goes with the sign-out:
//
//   const WhileSignedIn SORTS{[](Session& session) -> std::shared_ptr<void> {
//     return std::make_shared<SortKeeper>(session);
//   }};
class WhileSignedIn {
 public:
  using Start = std::shared_ptr<void> (*)(Session& session);
  explicit WhileSignedIn(Start start);
  static std::vector<std::shared_ptr<void>> startAll(Session& session);
};

}  // namespace shell
