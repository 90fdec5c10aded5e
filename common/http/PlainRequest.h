#pragma once

#include <optional>
#include <string>

#include "base/Json.h"
#include "base/Promise.h"

// One authenticated call to a service of the site, and its reply's JSON: no retries, no way to cancel, and a failure is
// only a text. GET and POST, in any case; a POST needs a body.
Promise<Json> httpRequest(std::string url, std::string requestMethod, std::optional<Json> postBody = {},
                          std::string contentType = "application/json");
