#include "base/Folders.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <sstream>

#include "base/Error.h"

std::string dataFile(std::string_view name) { return std::string(SOURCE_FOLDER "/data/").append(name); }
std::string fontFile(std::string_view name) { return std::string(SOURCE_FOLDER "/fonts/").append(name); }
std::string builtFile(std::string_view name) { return std::string(BUILD_FOLDER "/").append(name); }

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  text << file.rdbuf();
  if (!file || text.bad()) throw Failure("Cannot read " + path);  // an empty file fails, but is not bad
  return std::move(text).str();
}

void writeFile(const std::string& path, const std::string& contents, bool isPrivate) {
  const std::string fresh = path + ".new";
  const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, isPrivate ? 0600 : 0666);
  if (file < 0) throw Failure("Cannot write " + path);
  std::size_t written = 0;
  while (written < contents.size()) {
    const ssize_t count = ::write(file, contents.data() + written, contents.size() - written);
    if (count <= 0) break;
    written += static_cast<std::size_t>(count);
  }
  const bool isSafe = written == contents.size() && ::fsync(file) == 0;
  ::close(file);
  if (!isSafe || std::rename(fresh.c_str(), path.c_str()) != 0) throw Failure("Cannot write " + path);
}
