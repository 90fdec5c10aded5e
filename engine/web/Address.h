#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The parts of a web address as the network itself reads them.
struct Address {
  std::string scheme, host;  // in lower case
  std::string path;          // with its leading "/", decoded
  std::string query;         // as it stands
  std::string port;          // "" for the scheme's own
};
std::optional<Address> readAddress(const std::string& url);  // nothing for what is no whole address

// Whether a name stands for this machine, whatever server there is: "localhost", and all below it.
bool isLocalHost(std::string_view host);

std::string joinAddress(const std::string& base, const std::string& relative);  // as a browser does; "" if it cannot be
std::map<std::string, std::string> readQuery(std::string_view query);  // decoded; of two with one name the first counts

}  // namespace engine
