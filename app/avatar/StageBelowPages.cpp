#include "app/avatar/StageBelowPages.h"

#include "avatar/pages/thunks.h"
#include "avatar/stage/AvatarStage.h"
#include "common/account/slices.h"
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
  props.userId = store[slices::LocalUserId];
}

// The host hears each time that the editor stands there with its figure.
void StageBelowPages::report() {
  if (!props.shot) _hasFigure = false;
  const bool isLoaded = _hasFigure && props.isEditorOnTop;
  if (isLoaded && !_isLoaded) engine::current().host().native.actionEnabled("AvatarEditorPageLoaded");
  _isLoaded = isLoaded;
}

// Each user has a stage of their own: nobody stands there in what the last one wore.
Element StageBelowPages::render() {
  const auto toggle = [this] {
    if (props.table) dispatch(avatar::thunks::ToggleFullView, service<Analytics>().EventStream, *props.table);
  };
  const auto arrive = [this] {
    _hasFigure = true;
    report();
  };
  return Fragment(
      {{props.userId, make<avatar::AvatarStage>({.shot = props.shot, .onDoubleTap = toggle, .onShown = arrive})}});
}

}  // namespace app
