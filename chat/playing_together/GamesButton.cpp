#include "chat/playing_together/GamesButton.h"

#include "chat/playing_together/GamePicture.h"
#include "chat/playing_together/playedGames.h"
#include "chat/sync/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

void GamesButton::mapState(const kelta::State& store, Props& props) {
  const PlayedGames games = offeredGames(store, *props.conversation);
  if (!games.empty()) props.placeId = games.front().placeId;
}

void GamesButton::didMount() {
  const bool isKnown =
      thunks::GetMostRecentlyPlayedGames.GetFetchingStatus(service<kelta::Store>().state()) == RetrievalStatus::Done;
  if (!isKnown) (void)thunks::GetMostRecentlyPlayedGames(service<Session>());
}

void GamesButton::activate() const {
  engine::current().input().release();  // the drawer gives way to who writes
  props.onActivated();
}

Element GamesButton::render() {
  constexpr double BUTTON = 44, PICTURE = 24;
  if (props.placeId.empty()) return nothing;
  const Element tip = ImageLabel({Size = {12, 6}, At = {HALF, WHOLE}, ImageColor = theme().BackgroundDefault,
                                  Image = "UniApp/dropdown/gr-tip-up"});
  const Element picture = make<GamePicture>({.placeId = props.placeId,
                                             .size = PICTURE,
                                             .ground = appTheme().ChatTopBar.Background,
                                             .attributes = {At = HALF}});
  return ImageButton({Size = BUTTON, Activated = [this] { activate(); }},
                     {{"Picture", picture}, {"Tip", props.isOpen ? tip : nothing}});
}

}  // namespace chat
