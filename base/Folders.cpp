#include "base/Folders.h"

#include <fstream>
#include <sstream>

#include "base/Error.h"

std::string dataFile(std::string_view name) { return std::string(SOURCE_FOLDER "/data/").append(name); }
std::string fontFile(std::string_view name) { return std::string(SOURCE_FOLDER "/fonts/").append(name); }
std::string builtFile(std::string_view name) { return std::string(BUILD_FOLDER "/").append(name); }

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  if (!file || !(text << file.rdbuf())) throw Failure("Cannot read " + path);
  return std::move(text).str();
}
