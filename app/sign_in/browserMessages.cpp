#include "app/sign_in/browserMessages.h"

#include "common/account/AuthenticationStates.h"
#include "engine/Engine.h"
#include "engine/web/Web.h"

Json app::navigationAskedFor(const std::string& message, const std::string& origin) {
  if (!engine::current().web().isOwnHost(origin)) return {};
  try {
    const Json said = Json::parse(message);
    const bool isNavigation = said["moduleID"].text() == JavascriptHybrid::Module::Navigation &&
                              said["functionName"].text() == JavascriptHybrid::Function::navigateToFeature;
    return isNavigation ? said["params"]["params"] : Json();
  } catch (const JsonError&) {
    return {};
  }
}
