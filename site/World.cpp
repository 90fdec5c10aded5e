#include "site/World.h"

#include <algorithm>

#include "base/Text.h"
#include "common/catalog/AssetType.h"
#include "engine/Engine.h"
#include "engine/Scheduler.h"
#include "engine/Tasks.h"
#include "site/readRecords.h"
#include "site/wardrobes.h"

namespace site {

namespace {

// "0=online 12=game:3001": what holds from which minute on.
void readPresence(Person& person, std::string_view steps) {
  static const std::map<std::string_view, Presence> STATES = {{"offline", Presence::Offline},
                                                              {"online", Presence::Online},
                                                              {"game", Presence::InGame},
                                                              {"tool", Presence::InTool}};
  for (const std::string_view step : split(steps, " ")) {
    const std::vector<std::string_view> parts = split(step, "=");
    const std::vector<std::string_view> state = split(parts.at(1), ":");
    double minute = 0;
    readField(parts[0], minute);
    person.presence.push_back({minute * 60, STATES.at(state[0]), std::string(state.size() > 1 ? state[1] : "")});
  }
}

void readHoursAway(Person& person, std::string_view field) {
  double hours = 0;
  readField(field, hours);
  person.presence.at(0).since = -hours * 3600;
}

void readSocialLinks(Game& game, std::string_view links) {
  for (const std::string_view link : split(links, " ; ")) {
    const std::vector<std::string_view> parts = split(link, "|");
    game.socialLinks.push_back({std::string(parts.at(0)), std::string(parts.at(1)), std::string(parts.at(2))});
  }
}

void readUnread(Conversation& talk, std::string_view field) { readField(field, talk.unread[talk.people.front()]); }

// What the tables say of how things are sold, besides their own.
void readSales(std::map<std::string, Item>& items) {
  constexpr int BUYERS = 4;  // for each who marks a thing as a favourite
  for (auto& [id, item] : items) {
    item.originalPrice = item.price;
    item.purchases = item.copies > 0 ? item.copies - item.copiesLeft : item.favorites * BUYERS;
  }
  struct Refusal {
    std::string item, reason;
  };
  for (const Refusal& refusal :
       readRecords<Refusal>("refusals", {{"item", &Refusal::item}, {"reason", &Refusal::reason}})) {
    items.at(refusal.item).refusal = refusal.reason;
  }
  struct Resale {
    std::string item;
    int originalPrice = 0, sold = 0, averagePrice = 0;
  };
  for (const Resale& resale : readRecords<Resale>("resales", {{"item", &Resale::item},
                                                              {"originalPrice", &Resale::originalPrice},
                                                              {"sold", &Resale::sold},
                                                              {"averagePrice", &Resale::averagePrice}})) {
    Item& item = items.at(resale.item);
    item.originalPrice = resale.originalPrice;
    item.resales = resale.sold;
    item.averagePrice = resale.averagePrice;
  }
}

void readBodyColor(Outfit& outfit, std::string_view color) { outfit.paint(std::string(color)); }

template <class Record>
auto byId(std::vector<Record> records) {
  std::map<decltype(Record::id), Record> all;
  for (Record& record : records) all.emplace(record.id, std::move(record));
  return all;
}

std::map<UserId, Person> readPeople() {
  std::map<UserId, Person> people = byId(readRecords<Person>("people", {{"id", &Person::id},
                                                                        {"name", &Person::name},
                                                                        {"displayName", &Person::displayName},
                                                                        {"about", &Person::about},
                                                                        {"ageGroup", &Person::ageGroup},
                                                                        {"membership", &Person::membership},
                                                                        {"presence", readPresence},
                                                                        {"hoursAway", readHoursAway},
                                                                        {"friends", &Person::friends}}));
  for (const auto& [id, person] : std::map(people)) {
    for (const UserId& other : person.friends) people.at(other).friends.push_back(id);
  }
  return people;
}

std::map<ConversationId, Conversation> readConversations() {
  std::map<ConversationId, Conversation> talks =
      byId(readRecords<Conversation>("talks", {{"id", &Conversation::id},
                                               {"title", &Conversation::title},
                                               {"people", &Conversation::people},
                                               {"unread", readUnread}}));
  struct Said : Message {
    std::string talk;
    double minutesAgo = 0;
  };
  for (auto& [id, talk] : talks) talk.isGroup = talk.people.size() > 2;
  int last = 0;
  for (Said& said : readRecords<Said>("messages", {{"talk", &Said::talk},
                                                   {"minutesAgo", &Said::minutesAgo},
                                                   {"sender", &Said::senderId},
                                                   {"text", &Said::text},
                                                   {"game", &Said::gameId}})) {
    said.id = std::to_string(40000 + ++last);
    said.sent = -said.minutesAgo * 60;
    talks.at(said.talk).messages.push_back(std::move(said));
  }
  return talks;
}

}  // namespace

bool isModerated(const std::string& text) { return lowered(text).find("fiddlesticks") != std::string::npos; }

std::string asHeard(std::string text) {
  constexpr std::string_view UNHEARD = "gadzooks";
  const std::string low = lowered(text);
  for (std::size_t at = low.find(UNHEARD); at != std::string::npos; at = low.find(UNHEARD, at + 1)) {
    text.replace(at, UNHEARD.size(), UNHEARD.size(), '#');
  }
  return text;
}

void Avatar::paint(const std::string& color) {
  for (const char* part : {"head", "torso", "leftArm", "rightArm", "leftLeg", "rightLeg"}) {
    colors[std::string(part) + "ColorId"] = color;
  }
}

std::string Game::pictureId(int number) const { return placeId + (number < 10 ? "0" : "") + std::to_string(number); }

int Item::typeNumber() const { return isBundle() ? 0 : static_cast<int>(assetTypeOf(type)); }

World::World()
    : people(readPeople()),
      accounts(byId(readRecords<Account>("accounts", {{"id", &Account::id},
                                                      {"email", &Account::email},
                                                      {"phone", &Account::phone},
                                                      {"password", &Account::password},
                                                      {"isVerified", &Account::isVerified},
                                                      {"asks", &Account::asks}}))),
      games(byId(readRecords<Game>("games", {{"id", &Game::id},
                                             {"placeId", &Game::placeId},
                                             {"name", &Game::name},
                                             {"description", &Game::description},
                                             {"genre", &Game::genre},
                                             {"creatorType", &Game::creatorType},
                                             {"creatorId", &Game::creatorId},
                                             {"creator", &Game::creator},
                                             {"playing", &Game::playing},
                                             {"upVotes", &Game::upVotes},
                                             {"downVotes", &Game::downVotes},
                                             {"favorites", &Game::favorites},
                                             {"visits", &Game::visits},
                                             {"created", &Game::created},
                                             {"updated", &Game::updated},
                                             {"maxPlayers", &Game::maxPlayers},
                                             {"price", &Game::price},
                                             {"playability", &Game::playability},
                                             {"pictures", &Game::pictures},
                                             {"video", &Game::video},
                                             {"socialLinks", readSocialLinks},
                                             {"emblems", &Game::emblems}}))),
      sorts(readRecords<Sort>("sorts", {{"name", &Sort::name},
                                        {"displayName", &Sort::displayName},
                                        {"groups", &Sort::groups},
                                        {"games", &Sort::games}})),
      conversations(readConversations()),
      items(byId(readRecords<Item>("items", {{"id", &Item::id},
                                             {"type", &Item::type},
                                             {"name", &Item::name},
                                             {"description", &Item::description},
                                             {"creatorType", &Item::creatorType},
                                             {"creatorId", &Item::creatorId},
                                             {"creator", &Item::creator},
                                             {"price", &Item::price},
                                             {"limited", &Item::limited},
                                             {"copies", &Item::copies},
                                             {"copiesLeft", &Item::copiesLeft},
                                             {"status", &Item::status},
                                             {"favorites", &Item::favorites},
                                             {"owned", &Item::isUsers},
                                             {"contains", &Item::contains},
                                             {"color", &Item::color},
                                             {"color2", &Item::color2},
                                             {"pattern", &Item::pattern},
                                             {"shape", &Item::shape}}))),
      outfits(byId(readRecords<Outfit>("outfits", {{"id", &Outfit::id},
                                                   {"name", &Outfit::name},
                                                   {"avatarType", &Outfit::type},
                                                   {"bodyColor", readBodyColor},
                                                   {"bundle", &Outfit::bundle},
                                                   {"editable", &Outfit::isEditable},
                                                   {"items", &Outfit::items}}))),
      copies(byId(readRecords<Copy>("copies", {{"id", &Copy::id},
                                               {"item", &Copy::item},
                                               {"owner", &Copy::owner},
                                               {"serial", &Copy::serial},
                                               {"price", &Copy::price}}))),
      userId("1001") {
  const Table colors = Table::read(dataFile("body_colors.tsv"));
  for (const Table::Row& row : colors.rows()) {
    bodyColors[std::string(row["number"])] = {.color = std::string(row["color"]),
                                              .name = std::string(row["name"]),
                                              .isOffered = row["editor"] == "Redesigned"};
  }
  readSales(items);
  fillWardrobes(*this);
  Person& mira = people.at(userId);
  mira.tokka = 310;
  mira.tokkaElsewhere = 45;
  for (const auto& [id, game] : games) {
    if (game.price > 0 && game.playability == "Playable") mira.products.insert(game.productId());
  }
  for (const Sort& sort : sorts) {
    if (sort.name == "MyFavorite") mira.favorites = sort.games;
    if (sort.name == "MyRecent") mira.played = sort.games;
  }
}

Person& World::user() {
  const auto user = people.find(callerId.empty() ? userId : callerId);
  if (user == people.end()) throw Refusal(401, "NotSignedIn");
  return user->second;
}

Person& World::user(const UserId& wanted) {
  Person& signedIn = user();
  if (signedIn.id != wanted) throw Refusal(403, "NotYours");
  return signedIn;
}

Game& World::game(const UniverseId& id) {
  const auto game = games.find(id);
  if (game == games.end()) throw Refusal(404, "NotFound");
  return game->second;
}

Game& World::gameOf(const PlaceId& placeId) {
  const Game* const found = gameAt(placeId);
  return game(found ? found->id : UniverseId());
}

Item& World::item(const std::string& id, const std::string& kind) {
  const auto item = items.find(id);
  if (item == items.end() || kind != (item->second.isBundle() ? "Bundle" : "Asset")) throw Refusal(404, "NotFound");
  return item->second;
}

Conversation& World::talk(const ConversationId& id) {
  const auto talk = conversations.find(id);
  if (talk == conversations.end() || !talk->second.holds(user().id)) throw Refusal(403, "NotInConversation");
  return talk->second;
}

std::vector<const Conversation*> World::talks(const std::vector<std::string>& ids) {
  std::vector<const Conversation*> talks;
  for (const std::string& id : ids) {
    const auto talk = conversations.find(id);
    if (talk != conversations.end() && talk->second.holds(user().id)) talks.push_back(&talk->second);
  }
  return talks;
}

const Whereabouts& World::whereabouts(const Person& person) const {
  const double now = engine::current().scheduler().now();
  return *std::prev(std::find_if(person.presence.begin() + 1, person.presence.end(),
                                 [now](const Whereabouts& later) { return later.since > now; }));
}

const Game* World::gameAt(const PlaceId& placeId) const {
  const auto found =
      std::find_if(games.begin(), games.end(), [&](const auto& game) { return game.second.placeId == placeId; });
  return found == games.end() ? nullptr : &found->second;
}

std::string World::playabilityOf(const Game& game) {
  if (game.price == 0) return game.playability;
  return user().products.contains(game.productId()) ? "Playable" : "PurchaseRequired";
}

std::vector<const Copy*> World::offers(const Item& item) const {
  std::vector<const Copy*> offers;
  for (const auto& [id, copy] : copies) {
    if (copy.item == item.id && copy.price > 0) offers.push_back(&copy);
  }
  std::stable_sort(offers.begin(), offers.end(), [](const Copy* a, const Copy* b) { return a->price < b->price; });
  return offers;
}

void World::play(const PlaceId& placeId) {
  const Game* const game = gameAt(placeId);
  const auto player = people.find(userId);
  if (!game || player == people.end()) return;
  std::vector<UniverseId>& played = player->second.played;
  std::erase(played, game->id);
  played.insert(played.begin(), game->id);
}

std::string World::nextId() { return std::to_string(++_lastId); }

Conversation& World::talkWith(const UserId& personId) {
  const UserId& callersId = user().id;
  for (auto& [id, talk] : conversations) {
    if (!talk.isGroup && talk.holds(callersId) && talk.holds(personId)) return talk;
  }
  const ConversationId id = nextId();
  Conversation& talk = conversations[id] = {.id = id, .people = {callersId, personId}, .begun = engine::now()};
  tellAll(talk, "NewConversation");
  return talk;
}

const Message& World::say(Conversation& talk, const UserId& senderId, std::string text, const UniverseId& gameId) {
  constexpr double APART = 0.001;  // two never have the same time
  const double sent = talk.messages.empty() ? 0 : talk.messages.back().sent + APART;
  talk.messages.push_back({.id = nextId(),
                           .senderId = senderId,
                           .sent = std::max(engine::now(), sent),
                           .text = std::move(text),
                           .gameId = gameId});
  for (const UserId& id : talk.people) {
    talk.unread[id] = id == senderId ? 0 : talk.unread[id] + 1;
    tell(id, talk, id == senderId ? "NewMessageBySelf" : "NewMessage");
  }
  return talk.messages.back();
}

void World::tell(const UserId& personId, const Conversation& talk, std::string type, Json::Record detail) {
  detail.emplace_back("ConversationId", toNumber<std::int64_t>(talk.id));
  line.tell(personId, "ChatNotifications", std::move(type), std::move(detail));
}

void World::tellAll(const Conversation& talk, const std::string& type, const Json::Record& detail) {
  for (const UserId& id : talk.people) tell(id, talk, type, detail);
}

}  // namespace site
