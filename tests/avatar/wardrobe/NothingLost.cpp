#include <gmock/gmock.h>

#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/Keeper.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/account/actions.h"
#include "common/http/Networking.h"
#include "common/http/PerformFetch.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

// People dress for an evening while the service refuses, breaks down, forgets to answer and answers late, and while
// they come to the editor and leave it.
class NothingLost : public testing::TestWithParam<std::tuple<Editor, int>> {
 protected:
  enum class Trouble { None, Refuses, IsDown, LosesAnswers, IsLate, TellsNoAvatar };

  NothingLost() {
    const auto [editor, seed] = GetParam();
    rig.host().settings.set("UniAppEnableAERedesign3", editor == Editor::Redesigned ? "true" : "false");
    rig.seed(seed);
  }

  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request) {
    const bool isSave = request.method == "POST";
    const Trouble now = isSave && engine::random() < 0.3 ? Trouble::None : trouble;
    if (isSave && now == Trouble::Refuses) return engine::WebAnswer{httpReply(400, "{}")};
    if (now == Trouble::IsDown) return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
    if (now == Trouble::TellsNoAvatar && request.url.ends_with("/v1/avatar"))
      return engine::WebAnswer{httpReply(500, "{}")};
    std::optional<engine::WebAnswer> answer = site.answer(request);
    if (answer && isSave && now == Trouble::LosesAnswers) answer->reply = httpReply(HttpProblem::TimedOut);
    if (answer && now == Trouble::IsLate) answer->delay = engine::random() * 12;
    return answer;
  }

  void signIn(const UserId& user) {
    site.world.userId = user;
    rig.host().players.local.set(engine::LocalPlayer{.id = user});
    store.dispatch(actions::SetLocalUserId{user});
    session.begin(user);
    session.employ(std::make_shared<Keeper>(session, [](const kelta::State& now) { return shotOf(now).has_value(); }));
  }
  void signOut() {
    endRequestSession(session);
    store.reset({});
  }
  void visit() {
    open(AppPage::AvatarEditor);
    (void)thunks::GetUserOutfits(session, CostumeList::All);
  }
  void leave() { open(AppPage::Home); }
  void open(AppPage page) {
    thunks::ResetNavigationHistory(store, {makeRoute({{.name = page}})});
    rig.advance(0.1);
  }

  int any(std::size_t count) { return static_cast<int>(engine::random(0, static_cast<long>(count) - 1)); }
  void doSomething() {
    const site::Person& person = site.world.user();
    switch (any(hasPackages ? 11 : 9)) {
      case 0:
      case 1:
      case 2:
      case 3: {
        const site::Item& item = site.world.items.at(person.items[any(person.items.size())]);
        const auto type = static_cast<AssetType>(item.typeNumber());
        return item.isBundle() ? void() : thunks::ToggleEquipAsset(store, type, item.id, any(8) + 1);
      }
      case 4: return store.dispatch(actions::SetAvatarScales{{.height = 0.9 + any(15) / 100.0, .width = 0.8}});
      case 5: {
        const int color = *toNumber<int>(std::next(site.world.bodyColors.begin(), any(20))->first);
        return store.dispatch(actions::SetBodyColors{{color, color, color, color, color, color}});
      }
      case 6: return store.dispatch(actions::SetAvatarType{any(2) == 0 ? RigType::R6 : RigType::R15});
      case 7: {
        const OutfitId outfit = person.outfits.at(any(person.outfits.size()));
        return store.state()[slices::Outfits].contains(outfit) ? (void)thunks::EquipOutfit(session, outfit) : void();
      }
      case 9:
      case 10: return wear(anyPackage());
      default: return any(2) == 0 ? leave() : visit();
    }
  }
  void wear(std::vector<AssetId> package) {
    (void)thunks::WearAssets(session, Promise<std::vector<AssetId>>::resolve(std::move(package)));
  }
  std::vector<AssetId> anyPackage() {
    std::map<std::string, AssetId> parts;  // by kind
    for (const std::string& id : site.world.user().items) {
      const site::Item& item = site.world.items.at(id);
      if (!item.isBundle() && item.type != "Emote" && any(3) == 0) parts[item.type] = id;
    }
    std::vector<AssetId> package;
    for (const auto& [type, id] : parts) package.push_back(id);
    return package;
  }
  void spendTheEvening(int steps) {
    for (int i = 0; i < steps; ++i) {
      if (any(5) == 0) trouble = static_cast<Trouble>(any(hasPackages ? 6 : 5));
      doSomething();
      const std::string seen = here();
      rig.advance(engine::random() * 4, 0.1);
      if (!seen.empty() && !hasPackages) ASSERT_EQ(here(), seen) << "nothing but the person changes it";
    }
  }

  static std::string described(const std::vector<std::string>& things, const std::string& type, double height, int head,
                               const std::map<int, std::string>& emotes) {
    std::string text = type + " " + std::to_string(std::lround(height * 100)) + " " + std::to_string(head);
    for (const std::string& thing : std::set<std::string>(things.begin(), things.end())) text += " " + thing;
    for (const auto& [slot, id] : emotes) text += " " + std::to_string(slot) + ":" + id;
    return text;
  }
  std::string there(const UserId& user) {
    const site::Person& person = site.world.people.at(user);
    return described(person.avatar.items, person.avatar.type, person.avatar.scales.at("height"),
                     *toNumber<int>(person.avatar.colors.at("headColorId")), person.emotes);
  }
  std::string here() const {  // "" until it is loaded
    const kelta::State state = store.state();
    if (!state[slices::Avatar]) return "";
    const Avatar& avatar = *state[slices::Avatar];
    const std::vector<AssetId> worn = allOf(*avatar.worn);
    return described({worn.begin(), worn.end()}, std::string(toText(*avatar.type)), avatar.scales->height,
                     avatar.colors->head, {avatar.emotes->begin(), avatar.emotes->end()});
  }

  site::Site site;
  Trouble trouble = Trouble::None;
  bool hasPackages = false;  // which are worn by their ids: what one sees follows once the service has told
  Rig rig{{.site = [this](const engine::WebRequest& request) { return answer(request); }}};
  Networking networking;
  kelta::Store store;
  Session session{store, networking};
};

TEST_P(NothingLost, TheServiceEndsWithWhatThePersonLastSaw) {
  signIn("1001");
  visit();
  spendTheEvening(120);
  const std::string seen = here();
  trouble = Trouble::None;
  leave();
  visit();
  rig.advance(120, 0.1);
  EXPECT_EQ(here(), seen);
  EXPECT_EQ(there("1001"), seen);
}

TEST_P(NothingLost, WhoClosesTheAppFindsThemselvesAsTheyWere) {
  signIn("1001");
  visit();
  for (int i = 0; i < 5; ++i) {
    spendTheEvening(10);
    trouble = Trouble::None;
    rig.advance(20, 0.1);  // for the last late answers
    doSomething();
    const std::string seen = here();
    rig.fire("app.suspended");
    rig.advance(1);
    signOut();  // for the store a new start is the same
    signIn("1001");
    visit();
    rig.advance(1);
    EXPECT_EQ(here(), seen);
  }
}

TEST_P(NothingLost, NobodyGetsTheClothesOfAnother) {
  signIn("1001");
  visit();
  spendTheEvening(40);
  signOut();
  const std::string left = there("1001"), before = there("1002");
  signIn("1002");
  trouble = Trouble::None;
  rig.advance(120, 0.1);
  EXPECT_EQ(there("1002"), before);
  visit();
  rig.advance(10, 0.1);
  EXPECT_EQ(here(), before);
  spendTheEvening(40);
  EXPECT_EQ(there("1001"), left);
}

// Packages from a list of them, between what is changed in the editor.
TEST_P(NothingLost, OfPackagesAndClothesTheLastWishWins) {
  hasPackages = true;
  signIn("1001");
  visit();
  for (int i = 0; i < 4; ++i) {
    spendTheEvening(30);
    trouble = Trouble::None;
    leave();
    visit();
    rig.advance(70, 0.1);
    ASSERT_EQ(there("1001"), here());

    const std::string head = std::next(site.world.bodyColors.begin(), i)->first;
    store.dispatch(actions::SetBodyColors{{.head = *toNumber<int>(head)}});
    thunks::ToggleEquipAsset(store, AssetType::Shirt, "1");  // which the package takes the place of
    trouble = Trouble::TellsNoAvatar;
    const std::vector<AssetId> package = anyPackage();
    wear(package);
    rig.advance(60, 0.1);
    const site::Avatar& worn = site.world.user().avatar;
    ASSERT_THAT(worn.items, testing::UnorderedElementsAreArray(package.begin(), package.end()));
    ASSERT_EQ(worn.colors.at("headColorId"), head) << "saving does not wait for the avatar";
    trouble = Trouble::None;
    rig.advance(60, 0.1);
    ASSERT_EQ(there("1001"), here());
  }
}

INSTANTIATE_TEST_SUITE_P(Evenings, NothingLost,
                         testing::Combine(testing::Values(Editor::Classic, Editor::Redesigned), testing::Range(1, 8)));

}  // namespace
}  // namespace avatar
