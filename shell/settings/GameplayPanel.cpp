#include "shell/settings/GameplayPanel.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"
#include "packages/gamepad/Selected.h"
#include "shell/elements/plate.h"
#include "shell/look/Look.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/settings/slices.h"
#include "shell/settings/thunks.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double WIDTH = 680;

bool canBeChanged(const Privilege& privilege) {  // by the person, in the console's settings
  return privilege.status != "NoIssue" && privilege.status != "Banned" && privilege.status != "PurchaseRequired";
}

const char* summaryOf(const Privileges& all) {
  const auto isAny = [&](const char* status) {
    return all.multiplayer.status == status || all.sharedContent.status == status;
  };
  const bool isFree = all.multiplayer.status == "NoIssue" && all.sharedContent.status == "NoIssue";
  return isAny("Error")              ? "Shell.PrivilegeErrorPhrase"
         : isFree                    ? "Shell.PrivilegeAllowedPhrase"
         : isAny("Banned")           ? "Shell.PrivilegeBannedPhrase"
         : isAny("PurchaseRequired") ? "Shell.PrivilegePurchaseRequiredPhrase"
                                     : "Shell.PrivilegeDeniedPhrase";
}

// Whoever leaves the screen meanwhile is told all the same.
Promise<Done> change(Session& session, bool isOn) {
  kelta::Store& store = session.store;
  if (!isOn) {
    const auto button = co_await ask(
        store,
        {.title = "Shell.DisableCrossplayOverlayTitle",
         .text = "Shell.DisableCrossplayOverlayMessage",
         .buttons = {"Shell.KeepEnabledPhrase", "Shell.DisableWord"},
         .picture = "kvrasset://textures/ui/Shell/Icons/ErrorIconLargeCopy@1080.png",
         .pictureSize = {321, 264},
         .sound = Sound::Error,
         .report = {{"WidgetName", "DisableCrossplayOverlay"}, {"Title", "Shell.DisableCrossplayOverlayTitle"}}});
    if (button != 1) co_return Done{};
  }
  const bool isDone = (co_await thunks::ChangeCrossPlay(session, isOn).outcome()).isSuccess();
  if (!isDone) {
    co_await tell(store, messages::SET_CROSS_PLAY);
  } else if (isOn) {
    co_await ask(
        store, {.title = "Shell.EnableCrossplayOverlayTitle",
                .text = "Shell.EnableCrossplayOverlayMessage",
                .buttons = {"Shell.OkWord"},
                .picture = "kvrasset://textures/ui/Shell/Icons/AlertIcon.png",
                .report = {{"WidgetName", "EnableCrossplayOverlay"}, {"Title", "Shell.EnableCrossplayOverlayTitle"}}});
  }
  co_return Done{};
}

struct StatusProps {
  std::string text = {};
  std::optional<bool> isGood = {};  // nothing: not known yet
  bool hasPlate = true, isLink = false;
  Callback<void()> onPress = {};
  Attributes attributes = {};
  bool operator==(const StatusProps&) const = default;
};

// A lamp and what it stands for.
class Status : public Component<StatusProps> {
  Element render() override {
    const Color lamp = !props.isGood ? colors::TEXT : *props.isGood ? colors::GOOD : colors::BAD;
    const double room = props.isLink ? 144 : 92;
    return ImageButton(
        {plate(_selected ? colors::SELECTED : colors::BUTTON), selectable(), Selectable = props.hasPlate,
         Size = {WIDTH, 75}, Activated = [this] { props.onPress(); }, _selected.follow(),
         props.hasPlate ? Attributes() : Attributes{ImageTransparency = 1.0}, props.attributes},
        {{"Lamp", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/EnabledStatusIcon.png", ImageColor = lamp,
                              Size = 32, At = {20, HALF}})},
         {"Text", TextLabel({fittingLook(type::BUTTON, _selected ? colors::SELECTED_TEXT : colors::TEXT),
                             Text = props.text, TextXAlignment = Align::Start, TextEllipsis = true, Position = {72, 0},
                             Size = {WHOLE - room, WHOLE}})},
         {"Link", props.isLink ? ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/ExternalLink.png",
                                             ImageColor = _selected ? colors::SELECTED_TEXT : colors::TEXT, Size = 32,
                                             At = {WHOLE - 20, HALF}})
                               : nothing}});
  }

  gamepad::Selected _selected{*this};
};

}  // namespace

void GameplayPanel::mapState(const kelta::State& store, Props& props) {
  props.settings = store[slices::GameplaySettings];
}

void GameplayPanel::didUpdate(const Props& previous, const NoState&) {
  if (props.isOnTop && !previous.isOnTop) showCause();
  engine::Selection& selection = engine::current().selection();
  const ObjectRef now = selection.get();
  if (now && (now == _multiplayer || now == _sharedContent) && !now->get(Selectable)) selection.set(props.first);
}

void GameplayPanel::showCause() {
  constexpr int MULTIPLAYER_BLOCKED = 113, CONTENT_BLOCKED = 116;
  if (props.error != MULTIPLAYER_BLOCKED && props.error != CONTENT_BLOCKED) return;
  const ObjectRef& cause = props.error == MULTIPLAYER_BLOCKED ? _multiplayer : _sharedContent;
  engine::current().selection().set(cause && cause->get(Selectable) ? cause : props.first);
}

void GameplayPanel::press() {
  play(Sound::ButtonPress);
  Session& session = service<Session>();
  if (const auto isOn = session.state()[slices::GameplaySettings].isCrossPlayOn) (void)change(session, !*isOn);
}

Element GameplayPanel::row(const char* label, const std::optional<Privilege>& privilege, const char* address,
                           const ObjectRef& box) {
  const bool isLink = privilege && canBeChanged(*privilege);
  const auto open = [this, isLink, address] {
    const auto bridge = engine::current().host().console.bridge;
    if (isLink && bridge) run(bridge->openAddress(address));
  };
  const std::string status = text(privilege ? "Shell." + privilege->textKey : "Shell.LoadingWord");
  return make<Status>({.text = text(label, {{"status", status}}),
                       .isGood = privilege ? std::optional(privilege->isGiven) : std::nullopt,
                       .hasPlate = !privilege || isLink,
                       .isLink = isLink,
                       .onPress = open,
                       .attributes = {Ref = box}});
}

Element GameplayPanel::render() {
  const auto& [isOn, privileges] = props.settings;
  const auto words = [](const Type& type, const std::string& shown) {
    return TextLabel({look(type, colors::TEXT), Text = shown, TextXAlignment = Align::Start,
                      TextYAlignment = Align::Start, TextWrap = true, Size = {WIDTH, 0}, FitContent = Axis::Y});
  };
  const char* const status = !isOn ? "Shell.LoadingWord" : *isOn ? "Shell.EnabledWord" : "Shell.DisabledWord";
  const char* const meaning =
      isOn.value_or(true) ? "Shell.CrossplayEnabledDescription" : "Shell.CrossplayDisabledDescription";
  const auto part = [&](Privilege Privileges::*which) {
    return privileges ? std::optional((*privileges).*which) : std::nullopt;
  };
  return Frame(
      {props.attributes},
      {{"CrossPlay", Column({Gap = 20, Position = {26, 0}, Size = {WIDTH, 330}},
                            {{"Title", words(type::TEXT, text("Shell.CrossPlatformGameplayPhrase"))},
                             {"Switch", make<Status>({.text = text(status),
                                                      .isGood = isOn,
                                                      .onPress = [this] { press(); },
                                                      .attributes = {Ref = props.first}})},
                             {"Meaning", isOn ? words(type::CAPTION, text(meaning)) : nothing}})},
       {"Console", Column({Gap = 14, Position = {26, 350}, Size = {WIDTH, 400}},
                          {{"Title", words(type::TEXT, text("Shell.XboxAccountSettingsPhrase"))},
                           {"Multiplayer", row("Shell.MultiplayerWord", part(&Privileges::multiplayer),
                                               "ms-settings://CustomizePrivacyMultiplayer", _multiplayer)},
                           {"Content", row("Shell.SharedContentWord", part(&Privileges::sharedContent),
                                           "ms-settings://CustomizePrivacyGameContent", _sharedContent)},
                           {"Summary", privileges ? words(type::CAPTION, text(summaryOf(*privileges))) : nothing}})}});
}

}  // namespace shell
