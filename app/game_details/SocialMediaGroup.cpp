#include "app/game_details/SocialMediaGroup.h"

#include <algorithm>

#include "app/game_details/outsideLinks.h"
#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/events/NotificationType.h"
#include "common/games/GameStates.h"
#include "common/games/slices.h"
#include "packages/loggard/Logging.h"

namespace app {

using namespace vuxel;

namespace {

std::string iconOf(const std::string& type) {
  const auto known = fromText<SocialMediaType>(type);
  if (!known) return "";
  const std::string folder = "UniApp/icons/GameDetails/social/";
  if (known == SocialMediaType::KivoraGroup) return folder + type;
  return folder + (known == SocialMediaType::YouTube ? "Youtube" : type) + "_large";
}

// "https://twitter.example/ada?lang=de": ada.
std::string userNameIn(std::string_view url) {
  const std::string domain = flags::UniAppTwitterDomain();
  const std::size_t found = url.find(domain + "/");
  if (found == std::string_view::npos) return "";
  url.remove_prefix(found + domain.size());
  url.remove_prefix(std::min(url.find_first_not_of('/'), url.size()));
  const auto end = std::ranges::find_if(url, [](char c) { return !isLetterOrDigit(c) && c != '_'; });
  return {url.begin(), end};
}

void open(const GameSocialLink& link) {
  if (!isWebAddress(link.url)) return Logging::warn("A game's link that is no web address is not opened");
  const std::string user = link.type == toText(SocialMediaType::Twitter) ? userNameIn(link.url) : "";
  const std::string inApp = user.empty() ? link.url : "twitter://user?screen_name=" + user;
  broadcast(NotificationType::OPEN_SOCIAL_MEDIA, Json::record({{"app_uri", inApp}, {"web_uri", link.url}}).dump());
}

}  // namespace

void SocialMediaGroup::mapState(const kelta::State& store, Props& props) {
  const bool hidesGroup = flags::GetFFlagUniAppSocialLinksSplitGroup();  // it stands among the facts
  for (const GameSocialLink& link : store[slices::GameSocialLinks].get(props.universeId)) {
    if (hidesGroup && link.type == toText(SocialMediaType::KivoraGroup)) continue;
    std::erase_if(props.links, [&](const GameSocialLink& other) { return other.type == link.type; });
    props.links.push_back(link);
  }
}

Element SocialMediaGroup::render() {
  constexpr double BUTTON = 44, GAP = 20;
  if (props.links.empty()) return nothing;
  Children buttons;
  for (const GameSocialLink& link : props.links) {
    buttons.push_back(
        {link.type, ImageButton({Size = BUTTON, Image = iconOf(link.type), Activated = [link] { open(link); }})});
  }
  return Frame({Size = {WHOLE, 0}, FitContent = Axis::Y, Layout = Arrange::Grid, CellSize = BUTTON, CellGap = GAP,
                props.attributes},
               std::move(buttons));
}

}  // namespace app
