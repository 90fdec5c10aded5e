#include "app/sign_up/slices.h"

#include "packages/kelta/handlers.h"

namespace app {

const kelta::Slice<SignUpTries> slices::SignUpTries{
    "SignUpTries",
    {},
    kelta::put(&app::SignUpTries::unansweredName, &actions::SignUpUnanswered::username),
    [](app::SignUpTries tries, const actions::SignUpRefused&) {
      ++tries.refusals;
      return tries;
    }};

}  // namespace app
