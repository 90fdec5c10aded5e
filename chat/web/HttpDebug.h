#pragma once

#include <string>
#include <vector>

#include "base/Signal.h"
#include "common/http/Networking.h"

namespace chat {

// The chat's web calls, for developers. It holds what people write to each other: only `Config::UniChat::Debug` has it
// filled.
class HttpDebug {
 public:
  struct Record {
    std::string method, url, requestBody;
    std::string status = "pending";  // then the server's, or what went wrong
    std::string response = {};
    double startTime = 0, endTime = 0;  // on the game clock; 0: not yet
    bool hasFailed = false;
  };

  void follow(std::string method, std::string url, std::string requestBody, const Promise<HttpResponse>& request);
  const std::vector<Record>& log() const { return _log; }  // the oldest first

  Signal<> updated;

 private:
  void finish(std::size_t index, std::string status, std::string response, bool hasFailed);

  std::vector<Record> _log;
};

HttpDebug& httpDebug();  // of this run

}  // namespace chat
