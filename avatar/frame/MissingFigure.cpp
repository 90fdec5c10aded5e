#include "avatar/frame/MissingFigure.h"

#include "avatar/wardrobe/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace avatar {

using namespace vuxel;

void MissingFigure::mapState(const kelta::State& store, Props& props) {
  props.status = store[slices::Avatar] ? RetrievalStatus::Done : thunks::GetAvatarData.GetFetchingStatus(store);
}

Element MissingFigure::render() {
  const auto none = [] { return nothing; };
  const Callback<Element()> failed = [this] {
    if (!props.hasRetry) {
      return TextLabel({textLook(font().Header2, theme().TextEmphasis), TextWrap = true, Size = WHOLE,
                        Text = text("Feature.EmptyStatePage.Message.NoInternet")});
    }
    return widgets::EmptyStatePage([this] { return thunks::GetAvatarData(service<Session>()); }, props.attributes);
  };
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                             .renderOnLoaded = none,
                                             .renderOnLoading = none,
                                             .renderOnFailed = failed,
                                             .debugName = "Avatar"});
}

}  // namespace avatar
