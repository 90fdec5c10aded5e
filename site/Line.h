#pragma once

#include <map>
#include <string>

#include "base/Json.h"
#include "common/Ids.h"

namespace site {

// What happens to people reaches the signed-in user's device over a line that its host keeps open, each event with a
// "SequenceNumber" that rises within its namespace.
class Line {
 public:
  explicit Line(const UserId& user) : _user(user) {}
  Line(const Line&) = delete;
  Line& operator=(const Line&) = delete;

  // A moment later, if this person is signed in then: tell(id, "ChatNotifications", "NewMessage", {...}).
  void tell(const UserId& person, std::string space, std::string type, Json::Record detail);

  // What is told while the line is broken never arrives; the host learns the newest numbers when it is open again.
  void setOpen(bool isOpen);

 private:
  void deliver(const std::string& space, const std::string& type, Json detail);

  const UserId& _user;
  bool _isOpen = true;
  int _events = 0;
  std::map<std::string, int> _numbers;  // the newest, by namespace
};

}  // namespace site
