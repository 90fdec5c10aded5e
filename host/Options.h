#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Values.h"
#include "engine/host/Device.h"

class Engine;

namespace host {

// What a start of a program may say about its device.
struct Options {
  std::string program;  // "": the first one
  std::optional<Vector2> size;
  std::optional<double> scale;
  std::optional<engine::Platform> platform;
  std::optional<std::string> locale;
  std::optional<std::string> site;  // address of real services; none: the site in process
  std::map<std::string, std::string> settings;
  bool isSignedOut = false;
  bool isDriven = false;
  bool wantsHelp = false;
};

Options readOptions(const std::vector<std::string>& words);  // throws a Failure that tells the person what is wrong
extern const char* const OPTIONS_HELP;

Vector2 sizeFor(const Options& options);  // as asked for, else what suits the platform

// Before the program starts.
void apply(const Options& options, Engine& engine);

}  // namespace host
