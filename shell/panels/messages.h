#pragma once

#include <string_view>

#include "base/Promise.h"
#include "packages/kelta/Store.h"

namespace shell {

// What the shell tells by number, in words of the table of texts.
struct Message {
  enum class Kind { Error, Alert } kind;
  int number;
  std::string_view title, text;
};

const Message& logInError(int result);  // of the console's answer to a sign-in
const Message* signedOut(int reason);   // null: nobody needs to be told

Promise<Done> tell(kelta::Store& store, const Message& message);  // ends when it has been read

}  // namespace shell
