#include "avatar/catalog/ChinaCatalogGrid.h"

#include "common/catalog/thunks.h"
#include "common/session/Session.h"
#include "common/thumbnails/requests.h"
#include "widgets/grids/GridView.h"

namespace avatar {

using namespace vuxel;

void ChinaCatalogGrid::didMount() {
  Session& session = service<Session>();
  const auto& [bundles, assets, size] = std::tie(props.bundleIds, props.assetIds, props.thumbnailSize);
  if (!bundles.empty()) (void)requests::FetchBundleThumbnails(session.networking, bundles, size);
  for (const BundleId& bundle : bundles) (void)thunks::FetchBundleInfo(session, bundle);
  if (!assets.empty()) (void)requests::FetchAssetThumbnails(session.networking, assets, size);
}

Element ChinaCatalogGrid::render() {
  const auto card = [bundles = props.bundleIds, assets = props.assetIds, draw = props.renderItem](std::size_t index) {
    const ItemId item = index < bundles.size() ? ItemId(bundles[index]) : ItemId(assets[index - bundles.size()]);
    return Child{item.text(), draw(item, index)};
  };
  return make<widgets::GridView>({.count = props.bundleIds.size() + props.assetIds.size(),
                                  .renderItem = card,
                                  .itemSize = props.cardSize,
                                  .gap = {10, 30},
                                  .numberOfRowsToShow = props.numberOfRowsToShow});
}

}  // namespace avatar
