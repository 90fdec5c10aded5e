#include "avatar/frame/MissingFigure.h"

#include "avatar/wardrobe/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/loading/RetryButton.h"

namespace avatar {

using namespace vuxel;

void MissingFigure::mapState(const kelta::State& store, Props& props) {
  props.status = store[slices::Avatar] ? RetrievalStatus::Done : thunks::GetAvatarData.GetFetchingStatus(store);
}

Element MissingFigure::render() {
  const auto none = [] { return nothing; };
  const Callback<Element()> failed = [this] {
    const Element message = TextLabel({textLook(font().Header2, theme().TextEmphasis), TextWrap = true,
                                       Text = text("Feature.Avatar.Message.FailedToLoadAvatar"), Size = {WHOLE, 0},
                                       FitContent = Axis::Y, Padding = 16});
    const auto load = [this] { return thunks::GetAvatarData(service<Session>()); };
    return Column(
        {Size = WHOLE, HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center, props.attributes},
        {{"Message", message}, {"Retry", props.hasRetry ? make<widgets::RetryButton>({.onRetry = load}) : nothing}});
  };
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                             .renderOnLoaded = none,
                                             .renderOnLoading = none,
                                             .renderOnFailed = failed,
                                             .debugName = "Avatar"});
}

}  // namespace avatar
