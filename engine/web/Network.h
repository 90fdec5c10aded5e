#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/web/Web.h"

namespace engine {

// Real connections, a few at a time to each host: the rest waits here for its turn. No call waits: `poll` moves on what
// it can.
class Network {
 public:
  Network();
  ~Network();

  struct Options {
    bool hasCookies = false;  // takes the site's cookies along, and keeps those that come back
    bool isSensitive = false;
    std::size_t largest = 0;  // body of a reply, unpacked; a larger one fails
    std::string userAgent = {};
  };
  // Gives the transfer's number. `done` comes in a `poll`.
  std::uint64_t start(const WebRequest& request, Options options, std::function<void(HttpReply)> done);
  void cancel(std::uint64_t transfer);
  void urge(std::uint64_t transfer, std::uint64_t urgency);  // of those that wait, the most urgent goes first
  bool isBusy() const;
  void poll();
  void send(double seconds);  // waits until what has started is out, at most so long; replies are not awaited

  void setHosts(std::map<std::string, std::string> addresses);
  void setCertificates(std::string file);

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
