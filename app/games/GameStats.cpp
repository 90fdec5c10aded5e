#include "app/games/GameStats.h"

#include <algorithm>
#include <cmath>

#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

namespace {

// The text becomes smaller before it is cut: some languages write "41,1 Tsd." for "41.1K".
Element figure(const char* icon, std::string shown, int order) {
  constexpr double ICON = 12, GAP = 4;
  const double size = font().BaseSize * font().CaptionSubHeader.RelativeSize;
  return Frame(
      {LayoutOrder = order, Size = {HALF, WHOLE}},
      {{"Icon", ImageLabel({Size = ICON, At = {0, HALF}, Image = icon, ImageColor = theme().TextMuted})},
       {"Text", TextLabel({textLook(font().CaptionSubHeader, theme().TextMuted), Text = std::move(shown),
                           Position = {ICON + GAP, 0}, Size = {WHOLE - (ICON + GAP), WHOLE}, FitText = true,
                           MinTextSize = 8, MaxTextSize = size, TextEllipsis = true, TextXAlignment = Align::Start})}});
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
  return Row({Size = {WHOLE, 16}},
             {{"Votes",
               figure("UniApp/icons/GameDetails/rating_small", voteShare(props.totalUpVotes, props.totalDownVotes), 1)},
              {"Players", figure("UniApp/icons/GameDetails/playing_small",
                                 NumberLocalization::abbreviate(static_cast<double>(props.playerCount),
                                                                localization().GetLocale()),
                                 2)}});
}

}  // namespace app
