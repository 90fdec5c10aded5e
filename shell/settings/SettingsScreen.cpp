#include "common/localization/LocalizationProvider.h"
#include "shell/elements/ShellButton.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/TitledScreen.h"

namespace shell {

using namespace vuxel;

namespace {

const ScreenRegistration SETTINGS{
    Screen::Settings,
    {.make =
         [](const Route&, bool isOnTop) {
           return make<TitledScreen>(
               {.title = text("Shell.SettingsWord"),
                .isOnTop = isOnTop,
                .children = {{"Account", make<ShellButton>({.text = text("Shell.AccountWord"),
                                                            .attributes = {Position = {16, 300}}})},
                             {"Help", make<ShellButton>(
                                          {.text = text("Shell.HelpWord"), .attributes = {Position = {16, 400}}})}}});
         },
     .name = [](const kelta::State&, const Route&) { return text("Shell.SettingsWord"); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "SettingsScreen"}};
         }}};

}  // namespace

}  // namespace shell
