#include "friends/FriendsProgram.h"

#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/UIKivoUniversalAppConfig.h"
#include "common/thumbnails/slices.h"
#include "common/users/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "friends/FriendsPage.h"
#include "packages/vuxel/Tree.h"

namespace friends {

using namespace vuxel;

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

class Program final : public Owner {
 public:
  explicit Program(Engine& engine) : _host(engine.host()), _localization(_host.locale.current.get()) {
    uikivo::init(UIKivoUniversalAppConfig());
    _tree = std::make_unique<Tree>(picture(), engine.root().ref(), "Friends");
    listen(_store.changed, [this](const kelta::State&, const kelta::State&) {
      after(1, [this, change = ++_changes] {
        if (change == _changes) printSummary();
      });
    });
    listen(_host.locale.current.changed, [this] { _localization.SetLocale(_host.locale.current.get()); });
    listen(_host.native.theme.changed, [this] { _tree->update(picture()); });
  }

 private:
  void printSummary() const {
    const kelta::State store = _store.state();
    for (const auto& [userId, status] : store[slices::Friends].retrievalStatus) {
      if (status == RetrievalStatus::Fetching) return;
    }
    engine::current().print(summaryOf(store));
  }
  Element picture() {
    const std::string theme = _host.native.theme.get();
    const Element page = ScreenLayer({}, {{"Page", make<FriendsPage>({})}});
    const Element styled = AppStyleProvider({.themeName = theme.empty() ? "dark" : theme}, {{"Layer", page}});
    const Element localized = LocalizationProvider(_localization, {{"Style", styled}});
    return Provide(&_store, {{"Networking", Provide(&_networking, {{"Localization", localized}})}});
  }

  engine::Host& _host;
  kelta::Store _store{{&slices::Users, &slices::Friends, &slices::FriendCount, &slices::FetchingStatus,
                       &slices::UniversePlaceInfos, &slices::GameIcons, &slices::GameThumbnails}};
  Networking _networking;
  Localization _localization;
  int _changes = 0;  // of the store
  std::unique_ptr<Tree> _tree;
};

}  // namespace

std::shared_ptr<void> start(Engine& engine) { return std::make_shared<Program>(engine); }

}  // namespace friends
