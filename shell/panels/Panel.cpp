#include "common/localization/LocalizationProvider.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/elements/ShellButton.h"
#include "shell/panels/Question.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

std::string words(const Words& words) { return words.key.empty() ? "" : text(words.key, words.arguments); }

struct PanelProps {
  Shared<Question> question = {};
  bool isOnTop = false;
  bool operator==(const PanelProps&) const = default;
};

class Panel : public Component<PanelProps> {
  Element render() override {
    const PanelContent& content = props.question->content;
    Children buttons;
    for (std::size_t i = 0; i < content.buttons.size(); ++i) {
      buttons.push_back(
          {content.buttons[i].key, make<ShellButton>({.text = words(content.buttons[i]),
                                                      .onPress = [this, i] { answer(static_cast<int>(i)); }})});
    }
    const Element column =
        Frame({Position = {776, 0}, Size = {1044, WHOLE}},
              {{"Title", TextLabel({look(type::TITLE, colors::TEXT), TextXAlignment = Align::Start,
                                    Text = words(content.title), Position = {0, 100}, Size = {WHOLE, 72}})},
               {"Text", TextLabel({look(type::TEXT, colors::TEXT), Text = words(content.text), TextWrap = true,
                                   TextXAlignment = Align::Start, TextYAlignment = Align::Start, Position = {0, 198},
                                   Size = {762, 304}})},
               {"Buttons", Row({Gap = 14, Position = {0, WHOLE - 166}, Size = {WHOLE, 66}}, std::move(buttons))}});
    const Element picture =
        Frame({Position = {100, 24}, Size = {576, 642}},
              {{"Picture", ImageLabel({Image = content.picture, At = HALF, ScaleType = PictureFit::Fit,
                                       Size = {content.pictureSize.x, content.pictureSize.y}})}});
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonB, [this] { answer(std::nullopt); }}},
         .isModal = true,
         .attributes = {BackgroundColor = colors::SHADE},
         .children = {{"Band", Frame({Position = {0, 225}, Size = {WHOLE, 690}, BackgroundColor = colors::PANEL},
                                     {{"Picture", picture}, {"Words", column}})}}});
  }
  void answer(std::optional<int> button) {
    if (!props.isOnTop) return;
    const Shared<Question> question = props.question;
    dispatch(actions::CloseScreen{context<OpenScreen>().number});
    question->end.resolve(button);
  }
};

const ScreenRegistration PANEL{
    Screen::Panel,
    {.make = [](const Route& route,
                bool isOnTop) { return make<Panel>({.question = route.question, .isOnTop = isOnTop}); },
     .report = [](const kelta::State&, const Route& route) { return route.question->content.report; },
     .level = [](const Route& route) { return route.question->content.level; },
     .hidesBelow = false}};

}  // namespace

}  // namespace shell
