#include "app/game_details/GameInfoList.h"

#include <algorithm>

#include "app/game_details/outsideLinks.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/GameStates.h"
#include "common/games/slices.h"
#include "common/http/SitePages.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/style/AppStyleProvider.h"
#include "common/time/DateTime.h"
#include "packages/vuxel/Pointer.h"
#include "widgets/frames/Line.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double ROW_HEIGHT = 53;

struct GameInfo {
  std::string name = {}, data = {};  // the label's key; "" for a mere link
  std::string link = {};
  const char* subpage = "";  // as the reports name what the link leads to
  bool operator==(const GameInfo&) const = default;
};

struct GameInfoRowProps {
  GameInfo info = {};
  PlaceId placeId = {};
  double margin = 0;
  bool operator==(const GameInfoRowProps&) const = default;
};

class GameInfoRow : public Component<GameInfoRowProps> {
  void open(const std::string& title) {
    if (props.info.link.empty()) return;
    events::GameDetailsEvents::GameDetailsSubpage(service<Analytics>().EventStream, "GameInfoRow", props.placeId,
                                                  props.info.subpage);
    WebPageArguments arguments;
    arguments.title = title;
    arguments.transitionAnimation = TransitionAnimation::SlideInFromRight;
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GenericWebPage,
                                            .detail = props.info.link,
                                            .extraProps = share(std::move(arguments))});
  }

  Element render() override {
    constexpr double ARROW = 14, BEFORE_ARROW = 11;
    const GameInfo& info = props.info;
    const bool isLink = !info.link.empty();
    const std::string title = text(info.name);
    const double end = isLink ? ARROW + BEFORE_ARROW : 0;
    const Element label = TextLabel({textLook(font().Body, theme().TextDefault), Text = title,
                                     Size = {info.data.empty() ? WHOLE - end : HALF, WHOLE},
                                     TextXAlignment = Align::Start, TextEllipsis = true});
    const Element value = TextLabel({fittingLook(font().Header2, theme().TextEmphasis), Text = info.data,
                                     Position = {HALF, 0}, Size = {HALF - end, WHOLE}, TextXAlignment = Align::End});
    const Element arrow = ImageLabel({Size = ARROW, At = {WHOLE, HALF}, ImageColor = theme().IconEmphasis,
                                      Image = "UniApp/icons/navigation/pushRight_small"});
    return ImageButton(
        {_pointer.follow(), Size = {WHOLE, ROW_HEIGHT}, Padding = {props.margin, 0},
         BackgroundColor = isLink && _pointer.isPressed() ? theme().BackgroundOnPress : Color(Color(), 1),
         Activated = [this, title] { open(title); }},
        {{"Label", label}, {"Value", value}, {"Arrow", isLink ? arrow : nothing}});
  }
  Pointer _pointer{*this};
};

std::string shortDate(const std::string& isoDate) {
  const auto date = isoDate.empty() ? std::nullopt : DateTime::fromIsoDate(isoDate);
  if (!date) return "";
  return flags::GetFFlagUseDateTimeType() ? date->Format("l", TimeZone::Current, localization().GetLocale())
                                          : date->Format("M/D/YYYY");
}

bool isKnownToBeEmpty(const Shared<Json>& list) { return list && list->items().empty(); }

}  // namespace

void GameInfoList::mapState(const kelta::State& store, Props& props) {
  const UniverseId& id = props.universeId;
  props.game = store[slices::GameDetails].get(id);
  const bool hidesEmpty = flags::UniAppGameDetailsHideEmptySections();
  props.hasPasses = !hidesEmpty || !isKnownToBeEmpty(store[slices::GamePasses].get(id));
  props.hasBadges = !hidesEmpty || !isKnownToBeEmpty(store[slices::GameBadges].get(id));
  if (!flags::GetFFlagUniAppSocialLinksSplitGroup()) return;
  for (const GameSocialLink& link : store[slices::GameSocialLinks].get(id)) {
    if (link.type == toText(SocialMediaType::KivoraGroup)) props.groupLink = link.url;
  }
}

Element GameInfoList::render() {
  if (!props.game) return nothing;
  const GameDetail& game = *props.game;
  std::vector<GameInfo> rows;
  const auto add = [&](const char* key, std::string data, std::string link = {}, const char* subpage = "") {
    rows.push_back({key, std::move(data), std::move(link), subpage});
  };
  if (!flags::GetFFLagUniAppHideGameDetailsDeveloperRow() || policy().getGameInfoListDeveloper()) {
    add("Feature.GameDetails.Label.Developer", game.creator.name,
        GameUrlPatterns::info::creator(game.creator.type, game.creator.id), "Developer");
  }
  add("Feature.GameDetails.Label.MaxPlayers", std::to_string(game.maxPlayers));
  add("Feature.GameDetails.Label.Genre", game.genre);
  add("Feature.GameDetails.Label.Created", shortDate(game.created));
  add("Feature.GameDetails.Label.Updated", shortDate(game.updated));
  if (props.hasPasses)
    add("Feature.GameDetails.Label.PassesAndGear", "", GameUrlPatterns::info::store(game.id), "PassesAndGear");
  if (props.hasBadges) add("CommonUI.Features.Label.Badges", "", GameUrlPatterns::info::badges(game.id), "Badges");
  add("Feature.GameDetails.Label.Servers", "", GameUrlPatterns::info::servers(game.id), "Servers");
  if (isWebAddress(props.groupLink)) add("Feature.GameDetails.Label.Group", "", props.groupLink, "Group");

  Children children;
  for (const GameInfo& info : rows) {
    const bool isLast = &info == &rows.back();
    const Element line = Frame({Size = {WHOLE, 1}, Padding = {props.margin, 0, 0, 0}}, {{"Line", widgets::Line()}});
    children.push_back(
        {info.name, make<GameInfoRow>({.info = info, .placeId = game.rootPlaceId, .margin = props.margin})});
    children.push_back({info.name + "Divider", isLast ? nothing : line});
  }
  return Column(props.attributes, std::move(children));
}

}  // namespace app
