#include "common/navigation/WebPageArguments.h"

Shared<Arguments> WebPageArguments::titled(std::string titleKey, std::optional<TransitionAnimation> animation) {
  WebPageArguments made;
  made.titleKey = std::move(titleKey);
  made.transitionAnimation = animation;
  return share(std::move(made));
}

PageInfo webPage(std::string address, std::string titleKey, std::optional<TransitionAnimation> animation) {
  return {.name = AppPage::GenericWebPage,
          .detail = std::move(address),
          .extraProps = WebPageArguments::titled(std::move(titleKey), animation)};
}
