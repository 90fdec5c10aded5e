#include "app/games/GameStats.h"

#include <algorithm>
#include <cmath>

#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double ICON = 12, ICON_GAP = 4;

Element figure(const char* icon, const std::string& shown, double left, double share) {
  const double textSize = share * font().BaseSize * font().CaptionSubHeader.RelativeSize;
  return Row({Position = {left, 0}, Size = {0, WHOLE}, FitContent = Axis::X, Gap = share * ICON_GAP,
              VerticalAlignment = Align::Center},
             {{"Icon", ImageLabel({Size = share * ICON, Image = icon, ImageColor = theme().TextMuted})},
              {"Text", TextLabel({textLook(font().CaptionSubHeader, theme().TextMuted), Text = shown,
                                  TextSize = textSize, FitContent = Axis::XY})}});
}

// Each has half of the tile. Where a language is long, as in "41,1 Tsd." for "41.1K", the right one begins sooner, and
// where even that is not enough, both are smaller.
Element figures(double width, const std::string& votes, const std::string& players) {
  const double textSize = font().BaseSize * font().CaptionSubHeader.RelativeSize;
  const auto widthOf = [textSize](const std::string& shown) {
    return ICON + ICON_GAP + TextUtility::GetTextWidth(shown, font().CaptionSubHeader.Font, textSize);
  };
  const double share = std::min(width / (widthOf(votes) + ICON_GAP + widthOf(players)), 1.0);
  const double left =
      std::min(std::max(width / 2, share * (widthOf(votes) + ICON_GAP)), width - share * widthOf(players));
  return Frame({Size = {WHOLE, 16}},
               {{"Votes", figure("UniApp/icons/GameDetails/rating_small", votes, 0, share)},
                {"Players", figure("UniApp/icons/GameDetails/playing_small", players, left, share)}});
}

}  // namespace

std::string voteShare(std::int64_t upVotes, std::int64_t downVotes) {
  const double up = static_cast<double>(std::max<std::int64_t>(upVotes, 0));
  const double total = up + static_cast<double>(std::max<std::int64_t>(downVotes, 0));
  return total == 0 ? "--" : std::to_string(static_cast<int>(std::floor(up / total * 100))) + "%";
}

Element GameStats(const GameStatsProps& props) {
  if (props.isSponsored) {
    return TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis),
                      Text = text("Feature.GamePage.Label.Sponsored"), Size = {WHOLE, 18}, At = {0, WHOLE},
                      BackgroundColor = theme().UIDefault, TextEllipsis = true});
  }
  return figures(props.width, voteShare(props.totalUpVotes, props.totalDownVotes),
                 NumberLocalization::abbreviate(static_cast<double>(props.playerCount), localization().GetLocale()));
}

}  // namespace app
