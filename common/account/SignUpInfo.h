#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/account/Birthday.h"
#include "engine/scene/Figure.h"

struct SignUpBundle {  // an avatar offered at sign-up
  BundleId bundleId = {};
  std::string userOutfitId = {};  // the outfit that shows it
  bool operator==(const SignUpBundle&) const = default;
};

struct SignUpInfo {  // what a new user has chosen so far; the password is not among it
  std::vector<SignUpBundle> SignUpBundles = {};
  std::map<std::string, Shared<AvatarDescription>> HumanoidDescriptionProperties = {};  // how they look, by outfit
  BundleId SignUpSelectedBundleId = {};
  std::string SignUpUsername = {};
  std::optional<Birthday> SignUpBirthday = {};
  bool operator==(const SignUpInfo&) const = default;
};

struct CountryCode {                                                  // of phone numbers
  std::string name = {}, code = {}, prefix = {}, localizedName = {};  // "United States", "US", "1"
  bool operator==(const CountryCode&) const = default;
};
