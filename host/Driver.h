#pragma once

#include <functional>
#include <iosfwd>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Signal.h"
#include "engine/Values.h"

class Rig;
namespace site {
class Site;
class StandInConsole;
}  // namespace site

namespace host {

// Plays a person and a device by lines of JSON: {"do":"tap","text":"Play"} is answered by {"ok":true} or
// {"ok":false,"error":"..."}. Time moves by "advance" and "drag" only; the rest holds from the next moment on.
class Driver {
 public:
  explicit Driver(Rig& rig);

  std::string answer(std::string_view line);             // to any line at all
  void run(std::istream& lines, std::ostream& answers);  // until the lines end

  std::function<void()> start;                  // the program, when time goes by for the first time
  std::function<void(double seconds)> advance;  // how time goes by; by itself as fast as it can
  site::Site* site = nullptr;                   // whose people can be played too; none for real services
  site::StandInConsole* console = nullptr;      // around the program; none for those of phones and desks

 private:
  using Command = std::function<void(const Json& arguments, Json& answer)>;

  void begin();

  Json dump() const;
  Vector2 pointOf(const Json& arguments) const;
  void set(const std::string& name, const Json& to);
  void prepareAnswer(const Json& arguments);
  void setSite(std::string_view name, const Json& to);
  site::Site& standIn() const;
  site::StandInConsole& theConsole() const;
  void requestAs(const Json& arguments, Json& answer);

  Rig& _rig;
  std::map<std::string, Command, std::less<>> _commands;
  std::map<std::string, std::function<Json::List()>, std::less<>> _logs;
  std::map<std::string, std::size_t> _told;  // of each log
  std::map<std::string, Json::List> _heard;  // for the logs that the rig does not keep
  std::vector<Connection> _connections;
};

}  // namespace host
