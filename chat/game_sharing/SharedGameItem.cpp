#include "chat/game_sharing/SharedGameItem.h"

#include "chat/elements/ListEntry.h"
#include "chat/elements/TextSizes.h"
#include "chat/game_sharing/thunks.h"
#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "common/thumbnails/slices.h"
#include "widgets/pictures/LoadableImage.h"
#include "widgets/texts/IconText.h"

namespace chat {

using namespace vuxel;

void SharedGameItem::mapState(const kelta::State& store, Props& props) {
  props.game = store[slices::Games].get(props.universeId);
  const Shared<PlaceInfoModel> place = store[slices::PlaceInfos].get(props.game->placeId);
  props.isPlayable = place && place->isPlayable == true;
  props.icon = thunks::isShareGameChatThumbnailMigrated() ? iconOfGame(store, props.universeId)
                                                          : store[slices::GameThumbnails].get(props.universeId);
}

void SharedGameItem::openDetails() const {
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, .detail = props.universeId});
}

Element SharedGameItem::renderPrice() const {
  const bool isTinted = flags::IsTokkaHexIconEnabled();
  const Color color = isTinted ? theme().TextMuted : Constants::Color::GREEN_PRIMARY;
  return widgets::FitImageTextFrame(
      3,
      {Size = 12, ImageColor = isTinted ? color : Color(1, 1, 1),
       Image = isTinted ? "kvrasset://textures/ui/common/tokka_small.png"
                        : "kvrasset://textures/ui/UniChat/icons/ic-tokka.png"},
      {textLook(font().CaptionBody, color),
       Text = NumberLocalization::localize(*props.game->price, localization().GetLocale())});
}

Element SharedGameItem::renderWords() const {
  const auto line = [](const Attributes& look, double height, const std::string& words) {
    return TextLabel({look, Text = words, Size = {WHOLE, height}, TextXAlignment = Align::Start, TextEllipsis = true});
  };
  const Attributes quiet = textLook(font().CaptionBody, theme().TextMuted);
  const Element state = !props.isPlayable   ? line(quiet, 18, text("Feature.Chat.ShareGameToChat.GameNotAvailable"))
                        : props.game->price ? renderPrice()
                                            : nothing;
  const std::string by = text("Feature.Chat.ShareGameToChat.By", {{"creatorName", props.game->creatorName}});
  return Column(
      {Size = WHOLE, FitContent = Axis::None, VerticalAlignment = Align::Center, Gap = 2},
      {{"Name", line(fittingLook(sized(ChatText::Body, font().Body), theme().TextEmphasis), 25, props.game->name)},
       {"Creator", props.game->creatorName.empty() ? nothing : line(quiet, 18, by)},
       {"State", state}});
}

Element SharedGameItem::render() {
  constexpr double MARGIN = 15, ICON = 60, LEFT = MARGIN + ICON + 12, SEND = 61;
  const Element icon = make<widgets::LoadableImage>(
      {.image = props.icon, .loadingImage = std::string(Constants::DEFAULT_GAME_ICON), .attributes = {Size = WHOLE}});
  const Element corners = ImageLabel({Size = WHOLE, ImageColor = theme().BackgroundDefault,
                                      Image = "kvrasset://textures/ui/UniChat/graphic/gr-game-border-60x60.png"});
  const Element game = make<ListEntry>(
      {.height = HEIGHT,
       .onActivated = [this] { openDetails(); },
       .children = {
           {"Icon", Frame({Size = ICON, At = {MARGIN, HALF}}, {{"Image", icon}, {"Corners", corners}})},
           {"Words", Frame({Position = {LEFT, 0}, Size = {WHOLE - LEFT, WHOLE}}, {{"Lines", renderWords()}})}}});
  const char* const sign = _send.isPressed() ? "kvrasset://textures/ui/UniChat/icons/icon-share-game-pressed-24x24.png"
                                             : "kvrasset://textures/ui/UniChat/icons/icon-share-game-24x24.png";
  const Element send = ImageButton(
      {_send.follow(), Size = {SEND, WHOLE}, At = {WHOLE, 0}, Activated = [this] { props.onShared(*props.game); }},
      {{"Icon", ImageLabel({Size = 24, At = {12, HALF}, Image = sign})}});
  return Frame({Size = {WHOLE, HEIGHT}, BackgroundColor = theme().BackgroundDefault},
               {{"Game", Frame({Size = {WHOLE - SEND, WHOLE}}, {{"Entry", game}})},
                {"Send", send},
                {"Divider",
                 Frame({Position = {LEFT, WHOLE - 1}, Size = {WHOLE - LEFT, 1}, BackgroundColor = theme().Divider})}});
}

}  // namespace chat
