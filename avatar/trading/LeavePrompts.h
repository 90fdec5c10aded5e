#pragma once

#include <utility>

#include "base/Arguments.h"
#include "common/catalog/ItemId.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct LeaveCatalogArguments : Arguments {
  explicit LeaveCatalogArguments(ItemId owned) : item(std::move(owned)) {}
  ItemId item;  // that the user has already
};

struct LeaveCatalogPromptProps {
  Shared<LeaveCatalogArguments> asked = {};
  bool operator==(const LeaveCatalogPromptProps&) const = default;
};

// Offers the avatar editor, open where the thing can be put on.
class LeaveCatalogPrompt : public vuxel::Component<LeaveCatalogPromptProps> {
  vuxel::Element render() override;
  void leave() const;
};

// Only members can sell what they have: offers the membership.
class PremiumSellOnlyPrompt : public vuxel::Component<vuxel::NoState> {
  vuxel::Element render() override;
};

}  // namespace avatar
