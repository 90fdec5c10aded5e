#pragma once

#include <compare>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/Enumeration.h"
#include "common/Ids.h"

ENUMERATION(ItemType, Asset, Bundle, UserOutfit);  // a bundle holds the outfit that shows how it looks

// For where assets and bundles stand in one list.
struct ItemId {
  ItemType type = ItemType::Asset;
  std::string id = {};

  ItemId() = default;
  ItemId(ItemType itemType, std::string itemId) : type(itemType), id(std::move(itemId)) {}
  ItemId(const AssetId& asset) : id(asset) {}                                // NOLINT
  ItemId(const BundleId& bundle) : type(ItemType::Bundle), id(bundle) {}     // NOLINT
  std::string text() const { return std::string(toText(type)).append(id); }  // "Asset12": the detail of its page
  auto operator<=>(const ItemId&) const = default;

  static std::optional<ItemId> fromText(std::string_view text) {
    for (const ItemType type : {ItemType::Asset, ItemType::Bundle, ItemType::UserOutfit}) {
      const std::string_view name = toText(type);
      if (text.starts_with(name)) return ItemId(type, std::string(text.substr(name.size())));
    }
    return std::nullopt;
  }
};

inline std::string operator+(const char* name, const ItemId& id) { return name + id.text(); }  // a fetch's key

template <>
struct std::hash<ItemId> {
  std::size_t operator()(const ItemId& item) const {
    return std::hash<std::string>()(item.id) * 3 + static_cast<std::size_t>(item.type);
  }
};
