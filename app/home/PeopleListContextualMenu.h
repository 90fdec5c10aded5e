#pragma once

#include <string_view>

#include "app/home/PeopleListArguments.h"
#include "packages/vuxel/Component.h"

namespace app {

struct PeopleListContextualMenuProps {
  Shared<PeopleListArguments> arguments = {};
  bool operator==(const PeopleListContextualMenuProps&) const = default;
};

// What one can do with a friend: join the game that the friend plays, chat, and look at the profile.
class PeopleListContextualMenu : public vuxel::Component<PeopleListContextualMenuProps> {
  void init() override { report("openPeopleList"); }
  vuxel::Element render() override;

  void report(std::string_view event) const;
  void chat() const;
  void viewProfile() const;
};

}  // namespace app
