#pragma once

#include <string>

#include "common/Ids.h"
#include "common/toasts/ToastType.h"

struct ToastMessage {
  ToastType toastType = ToastType::InformationMessage;
  std::string toastMessage = {}, toastSubMessage = {};  // texts' keys, unless they are localized
  bool isLocalized = false;
  UniverseId universeId = {};  // of the game that could not be launched
  PlaceId placeId = {};
  double top = 0;  // where it may begin to cover the page, on the screen; never above the lower edge of the top bar
  bool operator==(const ToastMessage&) const = default;
};
