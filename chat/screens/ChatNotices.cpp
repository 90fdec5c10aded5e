#include "chat/screens/ChatNotices.h"

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/slices.h"
#include "common/toasts/slices.h"
#include "common/toasts/thunks.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/frames/Shade.h"

namespace chat {

using namespace vuxel;

void ChatNotices::mapState(const kelta::State& store, Props& props) {
  props.alert = store[slices::Alerts].first();
  props.toast = store[slices::Toast];
  props.appToast = store[slices::CurrentToastMessage];
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalContextMenuInset];
}

void ChatNotices::init() {
  listen(engine::current().input().back, [this] {
    if (_page) confirm();
  });
}

void ChatNotices::confirm() const {
  if (props.alert) dispatch(actions::DeleteAlert{props.alert->id});
}

void ChatNotices::follow() {
  if (props.alert && !_page) _page.emplace(service<kelta::Store>());
  if (!props.alert) _page.reset();
  followToast();
}

void ChatNotices::followToast() {
  const kelta::State now = service<kelta::Store>().state();
  const std::optional<ToastModel>& toast = now[slices::Toast];
  if (_shown && now[slices::CurrentToastMessage] != _shown) {  // seen, or a newer one of the app has taken its place
    const bool isOver = toast && toast->id == _shownId;
    _shown = nullptr;
    if (isOver) return dispatch(actions::ToastComplete{});
  }
  if (!toast || (_shown && toast->id == _shownId)) return;
  if (toast->messageKey.empty()) return dispatch(actions::ToastComplete{});
  const std::string words = service<Localization>().Format(toast->messageKey, toast->messageArguments);
  dispatch(thunks::ShowToast, ToastMessage{.toastMessage = words, .isLocalized = true, .top = toast->top});
  _shown = service<kelta::Store>().state()[slices::CurrentToastMessage];
  _shownId = toast->id;
}

Element ChatNotices::render() {
  constexpr int ABOVE_PAGES = 9;
  if (!props.alert) return nothing;
  const Alert& alert = *props.alert;
  const auto localized = [&](const std::string& key, const TextArguments& arguments) {
    return key.empty() ? "" : text(key, arguments);
  };
  const auto confirm = [this] { this->confirm(); };
  const Element window = make<widgets::AlertWindow>({.titleText = localized(alert.titleKey, {}),
                                                     .messageText = localized(alert.messageKey, alert.messageArguments),
                                                     .confirmButtonText = text("Feature.Chat.Action.Confirm"),
                                                     .onConfirm = confirm});
  const Element content =
      Frame({Size = WHOLE},
            {{"Beside", ImageButton({Size = WHOLE, PressTint = false, Activated = confirm})}, {alert.id, window}});
  return ScreenLayer({DisplayOrder = ABOVE_PAGES}, {{"Shade", widgets::Shade(props.screenSize, props.inset, content)}});
}

}  // namespace chat
