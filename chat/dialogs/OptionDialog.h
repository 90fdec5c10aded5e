#pragma once

#include <string>
#include <vector>

#include "chat/dialogs/DialogBackdrop.h"
#include "common/screen/ScreenShape.h"
#include "widgets/menus/ListPicker.h"

namespace chat {

struct OptionDialogProps {
  std::string titleText = {};  // whom or what they are about
  std::vector<widgets::PickerItem> options = {};
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const OptionDialogProps&) const = default;
};

// What can be done with somebody or something, on a sheet from the lower edge. The dialog is left before an option is
// carried out.
class OptionDialog : public vuxel::Component<OptionDialogProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  DialogClosing _closing{*this};
};

}  // namespace chat
