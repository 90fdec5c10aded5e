#include "site/wardrobes.h"

#include <random>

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
  for (const std::string& id : world.gifts) {
    const Item& gift = world.items.at(id);
    add(person.items, id);
    for (const std::string& part : gift.contains) add(person.items, part);
    if (gift.isCharacter()) add(person.outfits, outfitOf(id, world).id);
  }
  person.worn = person.avatar.items;
}

using Choice = std::map<std::string, std::vector<const Item*>>;  // what can be worn, by type

// Everybody but the user looks as their id draws it by lot.
void drawAvatar(Person& person, const Choice& choice, const World& world) {
  std::seed_seq seed(person.id.begin(), person.id.end());
  std::mt19937 random(seed);
  const auto pick = [&](const char* type) {
    const std::vector<const Item*>& all = choice.at(type);
    return all[random() % all.size()];
  };
  constexpr std::size_t NATURAL = 8;  // skin tones, from this one on
  person.avatar.paint(std::next(world.bodyColors.find("301"), random() % NATURAL)->first);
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

const std::vector<std::string> DEFAULT_SHIRTS = {"855776103", "855760101", "855766176", "855777286",
                                                 "855768342", "855779323", "855773575", "855778084"};
const std::vector<std::string> DEFAULT_PANTS = {"855783877", "855780360", "855781078", "855782781",
                                                "855781508", "855785499", "855782253", "855784936"};

void fillWardrobes(World& world) {
  Person& user = world.people.at(world.userId);
  Choice choice;
  for (const auto& [id, item] : world.items) {
    if (item.price >= 0) choice[item.type].push_back(&item);
    if (item.price == 0 && item.creator == "Kivora Workshop") world.gifts.push_back(id);
    if (item.isUsers) user.items.push_back(id);
  }
  for (auto& [id, person] : world.people) {
    if (id != user.id) drawAvatar(person, choice, world);
  }
  user.avatar = world.outfits.begin()->second;
  for (const auto& [id, outfit] : world.outfits) {
    const bool isOwn = outfit.bundle.empty();
    if (isOwn || (owns(user, outfit.bundle) && world.items.at(outfit.bundle).isCharacter())) user.outfits.push_back(id);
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
  if (item.isCharacter()) keepOutfit(person, outfitOf(item.id, world), world);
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
