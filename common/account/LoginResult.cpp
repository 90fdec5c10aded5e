#include "common/account/LoginResult.h"

#include "common/http/Reply.h"

LoginResult LoginResult::fromJsonData(const Json& json) {
  const Json& user = json["user"];
  LoginResult result{.userId = idIn(user, "id"), .userName = textIfAny(user, "name")};
  if (const Json& step = json["twoStepVerificationData"]; step.isRecord()) {
    result.twoStepVerificationData = {textIfAny(step, "mediaType"), textIfAny(step, "ticket")};
  }
  return result;
}
