#include "chat/records/localId.h"

namespace chat {

std::string newLocalId() {
  static int count = 0;
  return std::to_string(++count);
}

}  // namespace chat
