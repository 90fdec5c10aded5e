#pragma once

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/games/PeekViewState.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ItemDetailsProps {
  ItemId item = {};
  bool isLinked = false;  // a link led to it: the sheet is open at once
  // From the store.
  Shared<CatalogItem> known = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool isOneOfSeveral = false;  // things whose details were opened from each other
  bool isOnTop = false, isTriedOn = false, isFullView = false;
  Vector2 screen = {};
  double topBarHeight = 0, statusBarHeight = 0;
  bool operator==(const ItemDetailsProps&) const = default;
};

struct ItemDetailsState {
  bool isOpen = false;  // the sheet, to the top
  bool operator==(const ItemDetailsState&) const = default;
};

// A thing of the catalog on a sheet over the page where it was tapped. The figure wears it as long as the sheet is
// there.
class ItemDetails : public vuxel::Component<ItemDetailsProps, ItemDetailsState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const ItemDetailsState&) override;
  void willUnmount() override;
  vuxel::Element render() override;
  vuxel::Element renderTop(double width);
  void tryOn();
  void follow(PeekViewState now);

  const vuxel::Binding<double> _opened{0};  // on the way from brief to whole
};

}  // namespace avatar
