#include "app/friends/PeopleListContextualMenu.h"

#include "app/friends/UserActiveGame.h"
#include "app/overlay/CentralOverlay.h"
#include "common/events/NotificationType.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/thunks.h"
#include "common/reports/events.h"
#include "widgets/menus/FormBasedContextualMenu.h"
#include "widgets/menus/ListPicker.h"

namespace app {

using namespace vuxel;

namespace {

struct PeopleListContextualMenuProps {
  Shared<PeopleListArguments> arguments = {};
  bool operator==(const PeopleListContextualMenuProps&) const = default;
};

// What one can do with a friend: join the game that the friend plays, chat, and look at the profile.
class PeopleListContextualMenu : public Component<PeopleListContextualMenuProps> {
  void init() override { report("openPeopleList"); }

  void report(std::string_view event) const {
    events::peopleListInteraction(service<Analytics>().EventStream, event, props.arguments->user->id,
                                  props.arguments->positionIndex);
  }

  void chat() const {
    report("goToChatInPeopleList");
    broadcast(NotificationType::LAUNCH_CONVERSATION, props.arguments->user->id);
  }

  void viewProfile() const {
    report("viewProfileInPeopleList");
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ViewUserProfile, .detail = props.arguments->user->id});
    dispatch(thunks::CloseCentralOverlay);
  }

  Element render() override {
    constexpr double MAX_HEIGHT = 162;
    const PeopleListArguments& given = *props.arguments;
    const User& user = *given.user;
    const bool isPlaying = user.presence == PresenceType::IN_GAME && user.universeId;
    const Element game = !isPlaying ? nothing
                                    : make<UserActiveGame>({.universeId = *user.universeId,
                                                            .placeId = user.placeId.value_or(PlaceId()),
                                                            .player = given.user,
                                                            .index = given.positionIndex});
    const Element actions =
        widgets::ListPicker({{.text = text("Feature.Home.PeopleList.ChatWith", {{"username", user.name}}),
                              .displayIcon = "UniApp/icons/menu/menu_messages",
                              .onSelect = [this] { chat(); }},
                             {.text = text("Feature.Chat.Label.ViewProfile"),
                              .displayIcon = "UniApp/icons/menu/menu_profile",
                              .onSelect = [this] { viewProfile(); }}},
                            MAX_HEIGHT);
    return make<widgets::FormBasedContextualMenu>(
        {.content = Column({}, {{"Game", game}, {"Actions", actions}}), .anchor = given.anchor});
  }
};

const OverlayEntry PEOPLE_LIST(OverlayType::PeopleList, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto given = as<PeopleListArguments>(arguments);
  return given ? make<PeopleListContextualMenu>({.arguments = given}) : nothing;
});

}  // namespace

}  // namespace app
