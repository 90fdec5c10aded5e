#include "app/avatar/StageBelowPages.h"

#include "avatar/pages/thunks.h"
#include "avatar/stage/AvatarStage.h"
#include "common/analytics/Analytics.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

void StageBelowPages::mapState(const kelta::State& store, Props& props) {
  props.shot = avatar::shotOf(store);
  props.table = avatar::tableOnTop(store);
}

Element StageBelowPages::render() {
  return make<avatar::AvatarStage>({.shot = props.shot,
                                    .onDoubleTap =
                                        [this] {
                                          if (props.table)
                                            dispatch(avatar::thunks::ToggleFullView, service<Analytics>().EventStream,
                                                     *props.table);
                                        },
                                    .onShown =
                                        [this] {
                                          if (props.table && *props.table != avatar::PageTable::Catalog)
                                            engine::current().host().native.actionEnabled("AvatarEditorPageLoaded");
                                        }});
}

}  // namespace app
