#pragma once

#include <string>
#include <string_view>

// Where the project keeps what its programs read at run time.
std::string dataFile(std::string_view name);    // tables, texts
std::string fontFile(std::string_view name);    // bundled fonts
std::string builtFile(std::string_view name);   // what the build made, such as sprite sheets
std::string readFile(const std::string& path);  // throws Failure
// The old contents stay until the new ones are on the disk as a whole. A private file is the user's alone. Throws
// Failure.
void writeFile(const std::string& path, const std::string& contents, bool isPrivate = false);
