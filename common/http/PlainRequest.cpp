#include "common/http/PlainRequest.h"

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/web/Web.h"

namespace {

Promise<Json> decoded(Promise<std::string> body) { co_return Json::parse(co_await body); }

}  // namespace

Promise<Json> httpRequest(std::string url, std::string requestMethod, std::optional<Json> postBody,
                          std::string contentType) {
  for (char& c : requestMethod) c = toUpper(c);
  engine::Web& web = engine::current().web();
  if (requestMethod == "GET") return decoded(web.getSite(std::move(url)));
  if (requestMethod != "POST") throw Error("Unsupported requestMethod : " + requestMethod);
  if (!postBody) throw Error("Expected a postBody to be specified with this request");
  const auto text = postBody->text();  // is sent as it stands
  if (!text && !postBody->isList() && !postBody->isRecord()) throw Error("Expected postBody to be a string or table");
  return decoded(web.postSite(std::move(url), text ? *text : postBody->dump(), std::move(contentType)));
}
