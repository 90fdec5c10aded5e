#include "app/home/UserAvatar.h"

#include "common/account/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppTheme.h"
#include "common/style/Colors.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "widgets/loading/LoadingIndicator.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/loading/RetryButton.h"

namespace app {

using namespace vuxel;

void UserAvatar::mapState(const kelta::State& store, Props& props) {
  props.localUserId = store[slices::LocalUserId];
  props.status = thunks::FetchLocalUserAvatar.GetFetchingStatus(store);
  const Shared<User> user = store[slices::Users].get(props.localUserId);
  if (user) props.picture = user->thumbnail(AvatarThumbnailTypes::AvatarThumbnail, "Size720x720");
}

void UserAvatar::didUpdate(const Props& previous, const NoState&) {
  if (props.localUserId != previous.localUserId) (void)fetch();
}

Promise<Done> UserAvatar::fetch() const {
  if (props.localUserId.empty()) return {};
  return thunks::FetchLocalUserAvatar(service<Session>());
}

Element UserAvatar::render() {
  const auto loading = [] {
    return make<widgets::LoadingIndicator>(
        {.dotHighlightColor = Colors::White, .attributes = {Size = {150, 32}, At = HALF}});
  };
  const Element content = make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.status,
       .renderOnLoaded =
           [this] {
             return ImageLabel({Size = WHOLE, Image = props.picture, ScaleType = PictureFit::Fit});
           },
       .renderOnLoading = loading,
       .renderOnFailed = [this] { return renderFailure(); },
       .debugName = "UserAvatar-" + (props.localUserId.empty() ? "NoId" : std::string(props.localUserId))});
  return Frame({Size = WHOLE, props.attributes}, {{"Content", content}});
}

Element UserAvatar::renderFailure() {
  const AppTheme::TextStyle& look = appTheme().BodyText;
  const Element message =
      TextLabel({Font = look.Font, TextColor = look.Color, Text = text("Feature.Avatar.Message.FailedToLoadAvatar"),
                 Size = {WHOLE, 72}, FitText = true, MaxTextSize = 24, TextWrap = true, TextYAlignment = Align::Start});
  return Column({Size = {WHOLE, 0}, At = HALF, Gap = 40, HorizontalAlignment = Align::Center},
                {{"Retry", make<widgets::RetryButton>({.onRetry = [this] { return fetch(); }})}, {"Message", message}});
}

}  // namespace app
