#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/users/actions.h"
#include "common/users/slices.h"
#include "tests/widgets/Stage.h"
#include "widgets/people/FriendIcon.h"
#include "widgets/people/UserIconList.h"
#include "widgets/people/UserThumbnail.h"

namespace {

using namespace vuxel;
using testing::EndsWith;

Shared<User> person(const std::string& id, std::optional<PresenceType> presence = {}) {
  User user = User::fromData(id, "Ann", true);
  user.presence = presence;
  user.thumbnails[AvatarThumbnailTypes::HeadShot]["Size48x48"] = "Face";
  return share(user);
}

TEST(FriendIcon, FetchesAFaceThatIsMissing) {
  Stage stage;
  stage.rig.answer("GET", "https://thumbnails.*", 200,
                   R"({"data":[{"targetId":7,"state":"Completed","imageUrl":"https://pictures.example/7.png"}]})");
  stage.rig.answer("GET", "https://pictures.example/*", 404, "");
  stage.store.dispatch(actions::AddUser{share(User::fromData("7", "Ann", true))});
  const auto show = [&] {
    stage.show(
        [user = stage.store.state()[slices::Users].get("7")] { return make<widgets::FriendIcon>({.user = user}); });
  };
  show();
  EXPECT_EQ(stage.rig.find("Face").get(Image), "UniApp/icons/ic-profile");
  stage.rig.advance(0.5);
  show();
  EXPECT_EQ(stage.rig.find("Face").get(Image), "https://pictures.example/7.png");
  stage.rig.advance(0.5);
  EXPECT_EQ(stage.rig.requests().size(), 2u);
}

TEST(FriendIcon, AFaceThatWasRefusedComesLater) {
  Stage stage;
  stage.rig.answer(
      "GET", "https://thumbnails.*",
      {httpReply(500, ""), httpReply(200, R"({"data":[{"targetId":7,"state":"Completed","imageUrl":"7"}]})")});
  stage.store.dispatch(actions::AddUser{share(User::fromData("7", "Ann", true))});
  const Shared<User> user = stage.store.state()[slices::Users].get("7");
  stage.show([user] { return make<widgets::FriendIcon>({.user = user}); });
  stage.rig.advance(10);
  EXPECT_EQ(stage.store.state()[slices::Users].get("7")->thumbnail(AvatarThumbnailTypes::HeadShot, "Size48x48"), "7");
}

TEST(FriendIcon, ADotTellsThePresence) {
  Stage stage;
  const auto dot = [&](std::optional<PresenceType> presence, double size) {
    stage.show([&] { return make<widgets::FriendIcon>({.user = person("1", presence), .dotSize = size}); });
    return stage.rig.find("Presence").get(Image);
  };
  EXPECT_THAT(dot(PresenceType::ONLINE, 12), EndsWith("/gr-indicator-online-12x12.png"));
  EXPECT_THAT(dot(PresenceType::IN_FORGEWELL, 9), EndsWith("/gr-indicator-inforgewell.png"));
  EXPECT_EQ(dot(PresenceType::OFFLINE, 12), "");
  EXPECT_EQ(dot({}, 12), "");
}

TEST(UserIconList, ShowsAsManyAsFitAndCountsTheRest) {
  struct Case {
    double width, height;
    int users;
    double size;
    std::size_t items;
    std::string more;
  };
  for (const Case& c : {Case{100, 30, 6, 24, 3, "+4"}, Case{70, 30, 2, 24, 2, ""}, Case{110, 40, 6, 32, 3, "+4"},
                        Case{100, 40, 6, 24, 3, "+4"}, Case{30, 30, 5, 24, 1, "+5"}, Case{20, 30, 5, 24, 0, ""},
                        Case{100, 20, 2, 20, 2, ""}}) {
    Stage stage;
    stage.show([&c] {
      std::vector<Shared<User>> users;
      for (int i = 0; i < c.users; ++i) users.push_back(person(std::to_string(i)));
      return widgets::UserIconList({.width = c.width, .height = c.height, .users = users});
    });
    const Object& row = stage.rig.find("Page");
    ASSERT_EQ(row.children().size(), c.items) << c.width << " x " << c.height;
    for (const Object* item : row.children()) EXPECT_EQ(item->get(SizeOnScreen), Vector2(c.size, c.size));
    if (!c.more.empty()) EXPECT_EQ(row.children().back()->find("Number")->get(Text), c.more);
  }
}

TEST(UserThumbnail, TellsWhatSomebodyPlays) {
  struct Case {
    PresenceType presence;
    std::optional<std::string> location;
    const char* shown;  // null: no line
  };
  for (const Case& c :
       {Case{PresenceType::IN_GAME, "Playing  Moon Harbor", "Moon Harbor"},
        Case{PresenceType::IN_GAME, "Moon Harbor", "Moon Harbor"}, Case{PresenceType::IN_GAME, "Playing ", "Online"},
        Case{PresenceType::IN_GAME, {}, "Online"}, Case{PresenceType::ONLINE, "Website", nullptr}}) {
    Stage stage;
    stage.show([&c] {
      User user = *person("1", c.presence);
      user.lastLocation = c.location;
      return widgets::UserThumbnail({.user = share(user)});
    });
    const Object* line = stage.rig.find("Page").find("Location");
    ASSERT_EQ(line != nullptr, c.shown != nullptr);
    if (line) EXPECT_EQ(line->get(Text), c.shown);
  }
}

TEST(UserThumbnail, IsLargerOnWideScreens) {
  Stage stage;
  const Shared<User> friendInGame = person("1", PresenceType::IN_GAME);
  const auto sizes = [&](Element (*orientation)(widgets::UserThumbnailProps)) {
    stage.show([&] { return orientation({.user = friendInGame, .highlightColor = rgb(255, 255, 255)}); });
    stage.rig.picture("thumbnail.png");
    const Object& badge = stage.rig.find("Presence");
    EXPECT_NE(badge.get(Image), "");
    return std::pair(stage.rig.find("Picture").get(SizeOnScreen).x, badge.get(SizeOnScreen).x);
  };
  EXPECT_EQ(sizes(widgets::UserThumbnailDefaultOrientation), std::pair(90.0, 24.0));
  EXPECT_EQ(sizes(widgets::UserThumbnailPortraitOrientation), std::pair(84.0, 14.0));
}

}  // namespace
