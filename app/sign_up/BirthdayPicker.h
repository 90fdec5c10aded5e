#pragma once

#include "common/account/Birthday.h"
#include "packages/vuxel/Component.h"

namespace app {

struct BirthdayPickerProps {
  Birthday birthday = {};
  Callback<void(const Birthday&)> onChanged = {};
  Attributes attributes = {};
  bool operator==(const BirthdayPickerProps&) const = default;
};

// Three wheels for month, day and year, in the order of the person's language. A date that cannot be is turned to the
// nearest one that can.
class BirthdayPicker : public vuxel::Component<BirthdayPickerProps> {
  void init() override { _wanted = props.birthday; }
  vuxel::Element render() override;

  Birthday _wanted;  // as the wheels were turned: the 31st is back once they have passed February
};

Birthday firstBirthday();  // before anybody has chosen

}  // namespace app
