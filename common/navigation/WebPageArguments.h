#pragma once

#include <optional>
#include <string>

#include "common/navigation/Page.h"

// Of the pages that the host shows over the app: web pages, videos, settings.
struct WebPageArguments : Arguments {
  std::string title = {}, titleKey = {};  // the key's text, or else the title as it is
  std::string searchType = {};            // what the page's search field looks for: "Players", "Groups"
  std::optional<TransitionAnimation> transitionAnimation = {};  // none: as the host likes

  static Shared<Arguments> titled(std::string titleKey, std::optional<TransitionAnimation> animation = {});
};

PageInfo webPage(std::string address, std::string titleKey = {}, std::optional<TransitionAnimation> animation = {});
