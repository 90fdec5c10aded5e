#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "base/Folders.h"

struct SourceFile {
  std::string path, code;  // "common/users/User.h"
};

// Of the programs and all that they stand on.
inline std::vector<SourceFile> sources() {
  const std::filesystem::path house = std::filesystem::path(dataFile("..")).lexically_normal();
  std::vector<SourceFile> all;
  for (std::filesystem::recursive_directory_iterator at(house), end; at != end; ++at) {
    const std::string path = at->path().lexically_relative(house);
    const std::string extension = at->path().extension();
    for (const char* other : {"build", "tests", "bench", "tools", ".git"}) {
      if (path == other) at.disable_recursion_pending();
    }
    if (extension == ".cpp" || extension == ".h") all.push_back({path, readFile(at->path())});
  }
  return all;
}
