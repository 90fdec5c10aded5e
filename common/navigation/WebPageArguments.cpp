#include "common/navigation/WebPageArguments.h"

WebPageArguments WebPageArguments::fromJson(const Json& record) {
  WebPageArguments read;
  read.title = record["title"].text().value_or("");
  read.titleKey = record["titleKey"].text().value_or("");
  read.searchType = record["searchParams"]["searchType"].text().value_or("");
  if (const auto name = record["transitionAnimation"].text())
    read.transitionAnimation = fromText<TransitionAnimation>(*name).value_or(read.transitionAnimation);
  return read;
}

Shared<Arguments> WebPageArguments::titled(std::string titleKey, TransitionAnimation animation) {
  WebPageArguments made;
  made.titleKey = std::move(titleKey);
  made.transitionAnimation = animation;
  return share(std::move(made));
}
