/*
 * Asks for a costume name and keeps it in state.name, which the box shows and type() writes back
 * when the box changes. One test, isName, decides both which text is remembered in _lastValid and
 * whether render() lets the name be confirmed. Confirming runs save(), which creates the outfit
 * and then closes the overlay, while the fetch status from the store marks the prompt as
 * confirming.
 */
#include "avatar/editor/SaveOutfitPrompt.h"

#include <algorithm>

#include "avatar/frame/Question.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/thunks.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/inputs/GenericTextBox.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr std::size_t LONGEST = 99;

bool isName(const std::string& text) {
  const auto isUsable = [](char letter) {
    return isLetterOrDigit(letter) || letter == ' ' || (letter >= '\t' && letter <= '\r');
  };
  // all_of holds for an empty range, so the empty text has to be turned down separately.
  return !text.empty() && std::ranges::all_of(text, isUsable);
}

}  // namespace

void SaveOutfitPrompt::mapState(const kelta::State& store, Props& props) {
  props.status = PerformFetch::GetStatus(store, thunks::CreateOutfitKey);
}

void SaveOutfitPrompt::init() {
  // A placeholder that is no name still goes into the box, but _lastValid then stays empty until a
  // usable text is typed.
  if (isName(props.placeholderText)) _lastValid = props.placeholderText;
  setState(&SaveOutfitPromptState::name, props.placeholderText);
}

void SaveOutfitPrompt::type(Object& box) {
  const std::string typed = box.get(Text);
  // The size is in bytes: 99 are accepted, 100 put the last usable name back into the box, and the
  // long text is not stored.
  if (typed.size() > LONGEST) return box.set(Text = _lastValid);
  if (isName(typed)) _lastValid = typed;
  setState(&SaveOutfitPromptState::name, typed);
}

Promise<Done> SaveOutfitPrompt::save() {
  co_await thunks::CreateOutfit(service<Session>(), state.name);  // what is refused stays, to be mended
  dispatch(thunks::CloseCentralOverlay);
  co_return Done{};
}

Element SaveOutfitPrompt::render() {
  const bool isValid = isName(state.name);
  const auto line = [](const std::string& words, const Color& color) {
    return TextLabel({textLook(font().Body, color), Text = words, TextWrap = true, Size = {WHOLE, 0},
                      FitContent = Axis::Y, TextXAlignment = Align::Start});
  };
  const Element box = widgets::GenericTextBox(
      theme().BackgroundMuted,
      {Text = state.name, Padding = {10, 0}, changed(Text) = [this](Object& input) { type(input); }},
      {Size = {WHOLE, 36}});
  // An empty name cannot be confirmed either, but gets no warning, as it holds no wrong character.
  const std::string warning = isValid || state.name.empty() ? "" : text("Feature.Avatar.Label.CostumeWarning");
  return make<Question>(
      {.title = text("Feature.Avatar.Heading.SaveCostume"),
       .content = Column({Gap = 8, Padding = {0, 12}},
                         {{"Message", line(text("Feature.Avatar.Label.EnterCostumeName"), theme().TextDefault)},
                          {"Name", box},
                          {"Warning", warning.empty() ? nothing : line(warning, theme().Alert)}}),
       .confirm = text("Feature.Avatar.Action.Save"),
       .onConfirm = [this] { run(save()); },
       .canConfirm = isValid,
       .isConfirming = props.status == RetrievalStatus::Fetching});
}

}  // namespace avatar
