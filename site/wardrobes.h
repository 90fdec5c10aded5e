#pragma once

#include <string>
#include <vector>

namespace site {

struct Item;
struct Outfit;
struct Person;
struct World;

// The eight plain pairs for who wears neither shirt nor trousers, in the order of the chat's name colours.
extern const std::vector<std::string> DEFAULT_SHIRTS, DEFAULT_PANTS;

void fillWardrobes(World& world);  // of all people, before the program starts
// Somebody new has a body and what everybody has.
void startWardrobe(Person& person, const std::string& bodyBundle, const World& world);

const Outfit& outfitOf(const std::string& bundle, const World& world);

bool owns(const Person& person, const std::string& itemId);

// Their devices are told. With a bundle come its things and its outfit.
void grant(Person& person, const Item& item, World& world);
void revoke(Person& person, const Item& thing, World& world);  // it comes off
const Outfit& keepOutfit(Person& person, Outfit outfit, World& world);

}  // namespace site
