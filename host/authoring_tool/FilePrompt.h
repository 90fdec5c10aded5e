#pragma once

#include <string>

#include "base/Promise.h"

namespace host {

struct FilePrompt {
  std::string title;
  std::string action;     // on its button: "Open"
  std::string name = {};  // suggested
  bool isSaving = false;  // any name will do; else that of a file
};

// A CSV file of the folder in which the program was started, or of any other by its path. Cancelled, it fails as the
// tool's prompts do.
Promise<std::string> askForFile(FilePrompt prompt);

}  // namespace host
