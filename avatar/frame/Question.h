#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace avatar {

struct QuestionProps {
  std::string title = {}, message = {};
  vuxel::Element content = {};  // in place of the message
  std::string confirm = {};
  Callback<void()> onConfirm = {};
  bool canConfirm = true, isConfirming = false;
  bool operator==(const QuestionProps&) const = default;
};

// What the editors and the catalog ask over their page, in the look that the settings choose. Who cancels closes it.
class Question : public vuxel::Component<QuestionProps> {
  vuxel::Element render() override;
};

}  // namespace avatar
