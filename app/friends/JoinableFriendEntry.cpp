#include "app/friends/JoinableFriendEntry.h"

#include "common/games/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/reports/events.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/joinGame.h"
#include "common/users/slices.h"
#include "widgets/people/FriendIcon.h"
#include "widgets/texts/IconText.h"

namespace app {

using namespace vuxel;

void JoinableFriendEntry::mapState(const kelta::State& store, Props& props) {
  props.userNow = store[slices::Users].get(props.user->id);
  props.placeInfo = store[slices::UniversePlaceInfos].get(props.universeId);
}

void JoinableFriendEntry::join() const {
  const User& user = *props.userNow;
  events::joinGameInPlacesList(service<Analytics>().EventStream, user.id, props.placeInfo->placeId,
                               props.placeInfo->universeRootPlaceId, user.gameInstanceId);
  joinGame(user);
}

Element JoinableFriendEntry::render() {
  constexpr double MARGIN = 15, PICTURE = 44, GAP = 12, MIN_BUTTON = 60, MAX_BUTTON = 142;
  static_assert(NAME_LEFT == MARGIN + PICTURE + GAP);
  const bool isThere = props.userNow && props.userNow->presence == PresenceType::IN_GAME &&
                       props.userNow->universeId == props.universeId;
  const bool canJoin = isThere && props.placeInfo && props.placeInfo->isPlayable == true;

  const Element button = widgets::FitImageTextButton(
      {.text = text("Feature.Chat.Drawer.Join"),
       .minWidth = MIN_BUTTON,
       .maxWidth = MAX_BUTTON,
       .textAttributes = {textLook(font().Header2, theme().ContextualPrimaryContent),
                          TextTransparency = canJoin ? 0 : 0.5},
       .attributes = {buttonFill(theme().ContextualPrimaryDefault), ImageTransparency = canJoin ? 0 : 0.5,
                      PressTint = canJoin, At = {WHOLE - MARGIN, HALF},
                      changed(SizeOnScreen) = [this](Object& made) { _buttonWidth.set(made.get(SizeOnScreen).x); },
                      Activated =
                          [this, canJoin] {
                            if (canJoin) join();
                          }}});
  const auto room =
      _buttonWidth.map([](double width) { return Length2(WHOLE - (NAME_LEFT + GAP + width + MARGIN), WHOLE); });
  return Frame({Size = {WHOLE, HEIGHT}, BackgroundColor = theme().BackgroundUIDefault},
               {{"Picture", make<widgets::FriendIcon>({.user = props.userNow,
                                                       .itemSize = PICTURE,
                                                       .maskColor = theme().BackgroundUIDefault,
                                                       .attributes = {At = {MARGIN, HALF}}})},
                {"Name", TextLabel({textLook(font().Body, theme().TextDefault), Text = props.user->name,
                                    Position = {NAME_LEFT, 0}, Size = room, TextXAlignment = Align::Start,
                                    TextEllipsis = true})},
                {"Join", button}});
}

}  // namespace app
