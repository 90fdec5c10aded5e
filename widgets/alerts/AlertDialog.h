#pragma once

#include <map>
#include <string>
#include <vector>

#include "packages/vuxel/Component.h"

namespace widgets {

// A card that asks for texts and choices. They go to the button that is pressed; that one says whether the card stays.
struct AlertDialogProps {
  struct Field {
    std::string key = {}, belowText = {}, warningText = {};
    bool operator==(const Field&) const = default;
  };
  struct Check {
    std::string key = {}, text = {};
    bool operator==(const Check&) const = default;
  };
  using Texts = std::map<std::string, std::string>;
  using Checks = std::map<std::string, bool>;
  struct Button {
    std::string text = {};
    bool isSecondary = false, isDisabled = false;
    bool isLoading = false;                                                     // what it has begun is under way
    Callback<bool(const Texts& texts, const Checks& checks)> onActivated = {};  // true: the card stays
    bool operator==(const Button&) const = default;
  };
  std::string title = {}, bodyText = {};
  vuxel::Element content = {};  // below that
  std::vector<Field> fields = {};
  std::vector<Check> checks = {};
  std::vector<std::vector<Button>> buttons = {};  // row by row
  Callback<void()> onOpen = {};                   // once it stands there
  Callback<void()> onClose = {};
  bool operator==(const AlertDialogProps&) const = default;
};

struct AlertDialogState {
  AlertDialogProps::Checks checks = {};
  bool operator==(const AlertDialogState&) const = default;
};

class AlertDialog : public vuxel::Component<AlertDialogProps, AlertDialogState> {
  void didMount() override { props.onOpen(); }
  vuxel::Element render() override;
  vuxel::Element renderCheck(const AlertDialogProps::Check& check);
  vuxel::Element renderButtons(const std::vector<AlertDialogProps::Button>& row);
  void press(const AlertDialogProps::Button& button);

  std::map<std::string, ObjectRef> _boxes;
};

}  // namespace widgets
