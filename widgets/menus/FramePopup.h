#pragma once

#include "packages/vuxel/Component.h"
#include "widgets/menus/Unfolding.h"

namespace widgets {

struct FramePopupProps {
  vuxel::Element content = {};
  Callback<void()> onCancel = {};  // the sheet has gone down again
  bool enableCancelButton = true;
  Length2 contentPosition = {0, WHOLE};  // of the lower left corner
  Length contentWidth = WHOLE;
  bool operator==(const FramePopupProps&) const = default;
};

// A sheet that rises from the lower edge of its parent. A tap beside it or on its last row sends it back.
class FramePopup : public vuxel::Component<FramePopupProps> {
  void didMount() override { _unfolding.open(); }
  vuxel::Element render() override;
  vuxel::Element renderCancelRow();

  Unfolding _unfolding{[this] { props.onCancel(); }};
};

}  // namespace widgets
