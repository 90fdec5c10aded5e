#include "app/game_details/GameMedia.h"

#include <algorithm>

#include "app/game_details/LeaveKivoraAlert.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/http/Url.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/style/AppTheme.h"
#include "widgets/frames/AccordionViewAnimated.h"
#include "widgets/pictures/LoadableImage.h"

namespace app {

using namespace vuxel;

namespace {

GameMediaItem itemOf(const GameMediaEntry& entry) {
  const bool isVideo = entry.assetTypeId == static_cast<int>(Constants::GameMediaImageType::YouTubeVideo);
  return {.image = isVideo ? flags::UniAppVideoStillsUrl() + "vi/" + encodeUri(entry.videoHash) + "/hqdefault.jpg"
                           : Url().WWW_URL + "asset/?id=" + encodeUri(entry.imageId),
          .isVideo = isVideo,
          .videoHash = entry.videoHash,
          .videoTitle = entry.videoTitle};
}

// The sign of a video, over its picture and the shade that sets it off.
Element videoBadge(const Binding<double>& transparency) {
  const Color& color = appTheme().GameMediaAccordion.VideoIcon;
  const Element icon = ImageLabel({Size = 26, At = HALF, Image = "UniApp/icons/GameDetails/play", ImageColor = color,
                                   ImageTransparency = transparency});
  const Element pill = ImageLabel(
      {Size = {60, 45}, AnchorPoint = {1, 1}, Position = {WHOLE - 10, WHOLE - 10}, Image = "UniApp/buttons/buttonPill",
       ImageColor = Color(0, 0, 0), ImageTransparency = transparency.map([](double share) { return 0.5 + share / 2; })},
      {{"Play", icon}});
  return ImageLabel({Size = WHOLE, Image = "kvrasset://textures/ui/UniApp/graphic/playBtnBackground.png",
                     ImageTransparency = transparency},
                    {{"Pill", pill}});
}

}  // namespace

void GameMediaAccordionView::mapState(const kelta::State& store, Props& props) {
  constexpr std::size_t MAX_NUMBER_OF_ITEMS = 10;
  const std::vector<GameMediaEntry>* const entries = store[slices::GameMedia].find(props.universeId);
  if (!entries) return;
  for (const GameMediaEntry& entry : *entries) {
    if (props.items.size() < MAX_NUMBER_OF_ITEMS) props.items.push_back(itemOf(entry));
  }
  const Shared<GameDetail> game = store[slices::GameDetails].get(props.universeId);
  if (entries->empty() && game)  // then its place is shown
    props.items = {{.image = Url().getPlaceDefaultThumbnailUrl(game->rootPlaceId, 768, 432)}};
}

void GameMediaAccordionView::open(const GameMediaItem& item, const std::string& questionTheme) {
  if (item.videoHash.empty() || item.videoTitle.empty()) return;
  const auto play = [&store = service<kelta::Store>(), item] {  // the question may outlast the view
    WebPageArguments arguments;
    arguments.title = item.videoTitle;
    thunks::NavigateDown(store, {.name = AppPage::YouTubePlayer,
                                 .detail = flags::UniAppVideoPlayerUrl() + encodeUri(item.videoHash),
                                 .extraProps = share(std::move(arguments))});
  };
  if (questionTheme.empty()) return play();
  LeaveKivoraArguments arguments;
  arguments.continueFunc = play;
  arguments.themeName = questionTheme;
  dispatch(actions::SetCentralOverlay{OverlayType::LeaveKivoraAlert, share(std::move(arguments))});
}

Element GameMediaAccordionView::render() {
  constexpr double ASPECT_RATIO = 188.0 / 335;
  if (props.items.empty()) return nothing;
  const std::string question = policy().getShowYouTubeAgeAlert() ? appTheme().Name : "";
  const auto& strips = appTheme().GameMediaAccordion;
  const auto renderItem = [this, question, ground = strips.Item](const widgets::AccordionItem& place) {
    const GameMediaItem& item = props.items[place.index];
    const bool isShown = place.isShown || widgets::LoadableImage::isLoaded(item.image);  // or fades out
    const Attributes look = {Size = WHOLE, ScaleType = PictureFit::Crop, ImageTransparency = place.transparency};
    const Element picture =
        make<widgets::LoadableImage>({.image = isShown ? item.image : "",
                                      .useShimmerAnimationWhileLoading = place.isShown,
                                      .onLoaded = place.index == 0 ? _firstLoaded : Callback<void()>(),
                                      .attributes = look});
    const Element button =
        ImageButton({Size = WHOLE, PressTint = false, Activated = [this, item, question] { open(item, question); }});
    return Frame(
        {Size = WHOLE, ClipsDescendants = true, BackgroundColor = ground, BackgroundTransparency = place.transparency},
        {{"Picture", picture},
         {"Video", item.isVideo ? videoBadge(place.transparency) : nothing},
         {"Open", item.isVideo && place.allowInput ? button : nothing}});
  };
  const bool isFirstLoaded = widgets::LoadableImage::isLoaded(props.items.front().image);
  return make<widgets::AccordionViewAnimated>({.count = props.items.size(),
                                               .renderItem = renderItem,
                                               .itemWidth = props.width,
                                               .itemHeight = props.width * ASPECT_RATIO,
                                               .strips = isFirstLoaded ? strips.Loaded : strips.Loading,
                                               .withNewThemeProvider = true,
                                               .attributes = props.attributes});
}

}  // namespace app
