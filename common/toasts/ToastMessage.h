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
  bool operator==(const ToastMessage&) const = default;
};
