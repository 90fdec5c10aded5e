#include "common/navigation/WebPageArguments.h"

Shared<Arguments> WebPageArguments::titled(std::string titleKey, std::optional<TransitionAnimation> animation) {
  WebPageArguments made;
  made.titleKey = std::move(titleKey);
  made.transitionAnimation = animation;
  return share(std::move(made));
}
