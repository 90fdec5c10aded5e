#include "site/wardrobes.h"

#include <random>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"
#include "site/World.h"

namespace site {

namespace {

using Ids = std::vector<std::string>;

bool holds(const Ids& ids, const std::string& id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

void add(Ids& ids, const std::string& id) {  // as the oldest
  if (!holds(ids, id)) ids.push_back(id);
}

// What the platform gives to everybody, and what they wear.
void addUsual(Person& person, const World& world) {
  for (const std::string& id : person.avatar.items) add(person.items, id);
  for (const auto& [id, item] : world.items) {
    if (item.price != 0 || item.creator != "Kivora Workshop") continue;
    add(person.items, id);
    for (const std::string& part : item.contains) add(person.items, part);
    if (item.isBundle()) add(person.outfits, outfitOf(id, world).id);
  }
  person.worn = person.avatar.items;
}

// Everybody but the user looks as their id draws it by lot.
void drawAvatar(Person& person, const World& world) {
  std::seed_seq seed(person.id.begin(), person.id.end());
  std::mt19937 random(seed);
  const auto pick = [&](const std::string& type) {
    std::vector<const Item*> all;
    for (const auto& [id, item] : world.items) {
      if (item.type == type && item.price >= 0) all.push_back(&item);
    }
    return all[random() % all.size()];
  };
  constexpr std::size_t NATURAL = 8;  // the palette's first skin tones, after the default
  person.avatar.paint(std::next(world.bodyColors.begin(), 1 + random() % NATURAL)->first);
  person.backdrop = pick("Shirt")->color;
  for (const char* type : {"Hair", "Face", "Shirt", "Pants"}) person.avatar.items.push_back(pick(type)->id);
  if (random() % 3 == 0) person.avatar.items.push_back(pick("Hat")->id);
}

void tell(const Person& person, const Item& item, const char* what, World& world) {
  if (item.isBundle()) return;
  world.line.tell(person.id, "AvatarAssetOwnershipNotifications", what,
                  {{"AssetTypeId", item.typeNumber()}, {"AssetId", toNumber<std::int64_t>(item.id)}});
}
void tell(const Person& person, const Outfit& outfit, const char* what, World& world) {
  world.line.tell(person.id, "AvatarOutfitOwnershipNotifications", what,
                  {{"UserOutfitId", toNumber<std::int64_t>(outfit.id)}});
}

}  // namespace

void fillWardrobes(World& world) {
  Person& user = world.people.at(world.userId);
  for (auto& [id, person] : world.people) {
    if (id != user.id) drawAvatar(person, world);
  }
  user.avatar = world.outfits.begin()->second;
  const Table things = Table::read(dataFile("world/items.tsv"));
  for (const Table::Row& row : things.rows()) {
    if (row["owned"] == "yes") user.items.emplace_back(row["id"]);
  }
  for (const auto& [id, outfit] : world.outfits) {
    if (outfit.bundle.empty() || owns(user, outfit.bundle)) user.outfits.push_back(id);
  }
  for (const auto& [id, copy] : world.copies) add(world.people.at(copy.owner).items, copy.item);
  for (auto& [id, person] : world.people) addUsual(person, world);
}

void startWardrobe(Person& person, const std::string& bodyBundle, const World& world) {
  person.avatar = outfitOf(bodyBundle, world);
  person.items = {bodyBundle};
  person.outfits = {outfitOf(bodyBundle, world).id};
  addUsual(person, world);
}

const Outfit& outfitOf(const std::string& bundle, const World& world) {
  return std::find_if(world.outfits.begin(), world.outfits.end(),
                      [&](const auto& outfit) { return outfit.second.bundle == bundle; })
      ->second;
}

bool owns(const Person& person, const std::string& itemId) { return holds(person.items, itemId); }

void grant(Person& person, const Item& item, World& world) {
  if (!owns(person, item.id)) person.items.insert(person.items.begin(), item.id);
  tell(person, item, "Grant", world);
  if (!item.isBundle()) return;
  for (const std::string& part : item.contains) grant(person, world.items.at(part), world);
  keepOutfit(person, outfitOf(item.id, world), world);
}

void revoke(Person& person, const Item& item, World& world) {
  for (Ids* const ids : {&person.items, &person.avatar.items, &person.worn}) std::erase(*ids, item.id);
  std::erase_if(person.emotes, [&](const auto& emote) { return emote.second == item.id; });
  tell(person, item, "Revoke", world);
}

const Outfit& keepOutfit(Person& person, Outfit outfit, World& world) {
  const Outfit& kept = world.outfits[outfit.id] = std::move(outfit);
  if (!holds(person.outfits, kept.id)) person.outfits.insert(person.outfits.begin(), kept.id);
  tell(person, kept, "Grant", world);
  return kept;
}

}  // namespace site
