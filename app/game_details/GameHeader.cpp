#include "app/game_details/GameHeader.h"

#include "app/games/GameStats.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/texts/IconText.h"

namespace app {

using namespace vuxel;

void GameHeader::mapState(const kelta::State& store, Props& props) {
  props.game = store[slices::GameDetails].get(props.universeId);
  props.votes = store[slices::GameVotes].get(props.universeId);
}

Element GameHeader::render() {
  if (!props.game) return nothing;
  const auto stat = [](const char* icon, std::string shown) {
    constexpr double ICON = 17, GAP = 5;
    return widgets::FitImageTextFrame(GAP, {Size = ICON, Image = icon, ImageColor = theme().TextMuted},
                                      {textLook(font().SubHeader1, theme().TextMuted), Text = std::move(shown)});
  };
  const double playing = static_cast<double>(props.game->playing);
  const Element stats = Row(
      {Gap = 13, VerticalAlignment = Align::Center},
      {{"Votes", stat("UniApp/icons/GameDetails/rating_small", voteShare(props.votes.upVotes, props.votes.downVotes))},
       {"Players", stat("UniApp/icons/GameDetails/playing_small",
                        NumberLocalization::abbreviate(playing, localization().GetLocale()))}});
  const Element name =
      TextLabel({textLook(font().Title, theme().TextEmphasis), Text = props.game->name, TextWrap = true,
                 TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y});
  return Column({Gap = 4, props.attributes},
                {{"Name", name}, {"Stats", policy().getGameDetailsSubtitle() ? stats : nothing}});
}

}  // namespace app
