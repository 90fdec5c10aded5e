#pragma once

#include "app/more/MorePageSettings.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace app {

struct MorePageFrameProps {
  vuxel::Children children = {};
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const MorePageFrameProps&) const = default;
};

// What the pages of the More tab share: the bar, and below it a column that scrolls.
class MorePageFrame : public vuxel::Component<MorePageFrameProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

vuxel::Element MorePageWithData(widgets::LoadingStateWrapperProps data);  // one whose rows come from the web

// Rows with a line between them. Each leads where its item does.
vuxel::Element MoreList(const MoreItems& items, int layoutOrder = 1);

struct MoreItemContainerProps {
  MoreItem item = {};
  // From the store.
  UserId localUserId = {};
  FormFactor formFactor = FormFactor::UNKNOWN;
  bool operator==(const MoreItemContainerProps&) const = default;
};

class MoreItemContainer : public vuxel::Component<MoreItemContainerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderLogOut();
  vuxel::Element renderBadge() const;
  void activate();

  const Callback<void()> _activate = [this] { activate(); };
  vuxel::Pointer _pointer{*this};
};

}  // namespace app
