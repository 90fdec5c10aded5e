#include "friends/FriendsProgram.h"

#include "common/games/slices.h"
#include "common/program/Surroundings.h"
#include "common/thumbnails/slices.h"
#include "common/users/slices.h"
#include "engine/Engine.h"
#include "friends/FriendsPage.h"

namespace friends {

namespace {

std::string summaryOf(const kelta::State& store) {
  std::string summary;
  for (const auto& [id, user] : store[slices::Users]) {
    const bool hasPicture = !user->thumbnail(FRIEND_PICTURE.thumbnailType, FRIEND_PICTURE.thumbnailSize).empty();
    summary += "\n  " + user->name + ": " + std::string(user->presence ? toText(*user->presence) : "presence unknown") +
               (user->presence == PresenceType::IN_GAME ? " " + user->lastLocation.value_or("") : "") +
               (hasPicture ? ", with a picture" : ", without a picture");
  }
  for (const auto& [id, game] : store[slices::UniversePlaceInfos]) {
    summary += "\n  " + game->name + " by " + game->builder +
               (store[slices::GameIcons].contains(id) ? ", with an icon" : ", without an icon");
  }
  return "The store holds" + summary;
}

class Program final : public Surroundings {
 public:
  Program() : Surroundings(vuxel::make<FriendsPage>({})) {
    listen(store.changed, [this](const kelta::State&, const kelta::State&) {
      after(1, [this, change = ++_changes] {
        if (change == _changes) printSummary();
      });
    });
  }

 private:
  void printSummary() const {
    const kelta::State now = store.state();
    for (const auto& [userId, status] : now[slices::Friends].retrievalStatus) {
      if (status == RetrievalStatus::Fetching) return;
    }
    engine::current().print(summaryOf(now));
  }

  int _changes = 0;  // of the store
};

}  // namespace

std::shared_ptr<void> start(Engine&) { return std::make_shared<Program>(); }

}  // namespace friends
