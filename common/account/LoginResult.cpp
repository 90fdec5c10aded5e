#include "common/account/LoginResult.h"

#include "common/http/Reply.h"

LoginResult LoginResult::fromJsonData(const Json& json) {
  const Json& user = json["user"];
  LoginResult result{.userId = idIn(user, "id"), .userName = user["name"].text().value_or("")};
  if (const Json& step = json["twoStepVerificationData"]; step.isRecord()) {
    result.twoStepVerificationData = {step["mediaType"].text().value_or(""), step["ticket"].text().value_or("")};
  }
  return result;
}
