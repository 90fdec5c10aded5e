#include "app/avatar/StageBelowPages.h"

#include "avatar/pages/thunks.h"
#include "avatar/stage/AvatarStage.h"
#include "common/analytics/Analytics.h"
#include "common/navigation/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

void StageBelowPages::mapState(const kelta::State& store, Props& props) {
  props.shot = avatar::shotOf(store);
  props.table = avatar::tableOnTop(store);
  props.isEditorOnTop = getCurrentPage(store).name == AppPage::AvatarEditor;
}

// The host hears each time that the editor stands there with its figure.
void StageBelowPages::report() {
  if (!props.shot) _hasFigure = false;
  const bool isLoaded = _hasFigure && props.isEditorOnTop;
  if (isLoaded && !_isLoaded) engine::current().host().native.actionEnabled("AvatarEditorPageLoaded");
  _isLoaded = isLoaded;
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
                                          _hasFigure = true;
                                          report();
                                        }});
}

}  // namespace app
