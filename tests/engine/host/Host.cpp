/*
 * Checks the parts of the host one by one: stored values, memory, settings, players, time zone,
 * refusals, analytics and content. The storage tests work on a real file in a temporary folder,
 * and Memory, Settings and Zone are used on their own. The others run inside a Rig, where device
 * events, web answers and players take effect only as the test steps or advances time. Connections
 * are kept in locals so that they last until the checks.
 */
#include "engine/Host.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Rig.h"

namespace {

using Log = std::vector<std::string>;

class StorageTest : public testing::Test {
 protected:
  StorageTest() { std::filesystem::remove_all(folder); }
  ~StorageTest() override { std::filesystem::remove_all(folder); }

  // The process id keeps test programs that run at the same time out of each other's folder.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("client-storage-" + std::to_string(::getpid()));
  // The folder "below" does not exist yet, so storage has to create it. Built from folder, this
  // member must stay declared after it.
  const std::string file = folder / "below" / "storage.json";
};

TEST_F(StorageTest, SurvivesARestartAndADamagedFile) {
  {
    // Nothing is flushed here; the end of the block has to write the values.
    engine::Storage storage;
    storage.open(file);
    storage.set("name", "Zoë \"Z\"\n");
    storage.set("broken", "\xFF");  // must not cost the rest
  }
  {
    engine::Storage storage;
    storage.open(file);
    EXPECT_EQ(storage.get("name"), "Zoë \"Z\"\n");
    EXPECT_EQ(storage.get("other"), "");
  }
  // Cut off, empty, and valid JSON that is not an object: each must open as empty storage and
  // leave a .damaged file.
  for (const char* damaged : {"{\"name\":", "", "[]"}) {
    // Removed in each round, since the file of the round before would satisfy the check below.
    std::filesystem::remove(file + ".damaged");
    std::ofstream(file) << damaged;
    engine::Storage storage;
    storage.open(file);
    EXPECT_EQ(storage.get("name"), "");
    EXPECT_TRUE(std::filesystem::exists(file + ".damaged")) << damaged;
  }
}

TEST_F(StorageTest, ProgramsThatShareAFileKeepEachOthersValues) {
  constexpr int PROGRAMS = 4, WRITES = 25;
  std::vector<std::thread> programs;
  for (int program = 0; program < PROGRAMS; ++program) {
    programs.emplace_back([&, program] {
      for (int write = 0; write < WRITES; ++write) {
        // Each write opens the file anew, so the four threads keep meeting. If a flush wrote only
        // its own view, values saved by another thread since the open would be lost, and fewer
        // than 100 would be found.
        engine::Storage storage;
        EXPECT_NO_THROW(storage.open(file));
        storage.set(std::to_string(program) + "." + std::to_string(write), "kept");
        EXPECT_NO_THROW(storage.flush());
      }
    });
  }
  for (std::thread& program : programs) program.join();
  EXPECT_FALSE(std::filesystem::exists(file + ".damaged"));
  engine::Storage storage;
  storage.open(file);
  for (int program = 0; program < PROGRAMS; ++program) {
    for (int write = 0; write < WRITES; ++write) {
      EXPECT_EQ(storage.get(std::to_string(program) + "." + std::to_string(write)), "kept");
    }
  }

  engine::Storage other;
  other.open(file);
  other.set("theme", "dark");
  other.flush();
  storage.set("theme", "light");
  storage.flush();
  // A write that compares only with its own memory would skip this one and leave "light" in the
  // file.
  other.set("theme", "dark");  // what it had already, but the file has not
  other.flush();
  storage.open(file);
  EXPECT_EQ(storage.get("theme"), "dark");
}

TEST(Memory, TellsOnlyWhoIsBoundToTheKey) {
  engine::Memory memory;
  memory.set("a", "1");
  Log log;
  // The last argument asks for a call with the present value at once, hence "now 1"; the other
  // binding starts with the next change.
  const Connection now = memory.bind(
      "a", [&](const std::string& value) { log.push_back("now " + value); }, true);
  const Connection later = memory.bind("a", [&](const std::string& value) { log.push_back(value); });
  memory.set("b", "2");
  memory.set("a", "3");
  memory.remove("a");
  memory.fire("a");
  // Key "b" reaches nobody. remove and fire together add one round of calls, with an empty value.
  EXPECT_EQ(log, (Log{"now 1", "now 3", "3", "now ", ""}));
}

TEST(Settings, UndefinedOnesReadAsNothingAndDefaultsKeepWhatIsSet) {
  engine::Settings settings;
  EXPECT_FALSE(settings.flag("f"));
  settings.set("f", "True");
  // The default comes after the value was set and must not replace it. The flag is also read from
  // "True" with a capital letter.
  settings.define("f", "false");
  EXPECT_TRUE(settings.flag("f"));
}

TEST(Players, AreAddedAFullFrameBeforeTheLocalOneIsKnown) {
  Rig rig;
  Log log;
  int frame = 0;
  auto& players = rig.host().players;
  // The handler reads frame by reference, so it logs the frame in which it runs. The local player
  // still has the id "0" then and becomes known one step later.
  const Connection added = players.added.connect([&](const auto& player) {
    log.push_back("added " + player.name + " in frame " + std::to_string(frame) + ", known as " +
                  players.local.get()->id);
  });
  const Connection known =
      players.local.changed.connect([&] { log.push_back("known in frame " + std::to_string(frame)); });
  players.arrive({.id = "7", .name = "Ada"});
  for (frame = 1; frame <= 3; ++frame) rig.step();
  EXPECT_EQ(log, (Log{"added Ada in frame 1, known as 0", "known in frame 2"}));
}

TEST(Players, WhoLeavesWhileArrivingIsGone) {
  Rig rig;
  auto& players = rig.host().players;
  std::string removed;
  const Connection removing = players.removing.connect([&](const auto& player) { removed += player.id; });
  players.arrive({.id = "7"});
  players.leave();
  // Leaving again must change nothing: removed is appended to, so a second call would make it
  // "77".
  players.leave();
  rig.advance(0.1);
  EXPECT_EQ(players.local.get(), engine::LocalPlayer{.id = "0"});
  EXPECT_EQ(removed, "7");
}

TEST(Zone, FollowsSummerTime) {
  engine::Zone zone;
  // Without a name the offset is 0.
  EXPECT_EQ(zone.offsetAt(0), 0);
  zone.name.set("Europe/Berlin");
  constexpr double WINTER = 1704110400;  // 2024-01-01 12:00 UTC
  constexpr double SUMMER = 1719835200;  // 2024-07-01 12:00 UTC
  EXPECT_EQ(zone.offsetAt(WINTER), 3600);
  EXPECT_EQ(zone.offsetAt(SUMMER), 7200);
  // This call takes local clock time, so 12:00 UTC is passed as 14:00, two hours or 7200 s later.
  EXPECT_EQ(zone.offsetOfLocal(SUMMER + 7200), 7200);
}

TEST(Host, RefusesWhatATestRefuses) {
  Rig rig;
  // The refusal applies to the program's own writes, which throw. A change made by the device
  // still arrives with the next step.
  rig.host().refusals.refuse("screen.statusBar");
  EXPECT_THROW(rig.host().screen.statusBar.set({0, 20}), Failure);
  rig.set("screen.statusBar", Json::List{0, 24});  // the device itself may
  rig.step();
  EXPECT_EQ(rig.host().screen.statusBar.get(), (Vector2{0, 24}));
}

TEST(Analytics, ABatchWaitsForItsRelease) {
  Rig rig;
  auto& analytics = rig.host().analytics;
  analytics.eventBatched("app", "home", "seen", {{"id", "1"}});
  analytics.counter("opened", 1);
  // Releasing another name sends nothing, and releasing "app" twice sends its event once, so two
  // entries are left.
  analytics.release("other");
  analytics.release("app");
  analytics.release("app");
  // Asserted rather than expected, because the next lines index into the list.
  ASSERT_EQ(rig.analytics().size(), 2u);
  // The counter was called second but comes first, since it does not wait for a release.
  EXPECT_EQ(rig.analytics()[0].call, "counter");
  EXPECT_EQ(rig.analytics()[1].fields.at("id"), "1");
}

TEST(Content, PreloadingEndsAfterTheAttempt) {
  Rig rig;
  rig.answer("GET", "https://pictures.example/none.png", 404, "");
  // The thumbnail in the list below leads to this request, and holding it keeps one load open. Its
  // reply is no picture, so it ends as a failed attempt, like the 404 above.
  const auto release =
      rig.hold("GET", "https://www.kivora.example/Thumbs/GameIcon.ashx?*", httpReply(200, "no picture"));
  bool isDone = false;
  rig.host()
      .content
      .preload({"https://pictures.example/none.png", "UniApp/icons/friend", "kvrthumb://type=GameIcon&id=1&w=2&h=3"})
      .andThen([&](const Done&) { isDone = true; });
  rig.advance(0.2);
  EXPECT_FALSE(isDone);
  EXPECT_EQ(rig.host().content.queuedLoads(), 1);
  release();
  rig.advance(0.2);
  // Two of the three loads fail, yet the promise is fulfilled: it waits for the attempts and not
  // for their success.
  EXPECT_TRUE(isDone);
  EXPECT_EQ(rig.host().content.queuedLoads(), 0);
}

TEST(Content, AsksTheSiteForAPlace) {
  Rig rig;
  // The product id is larger than 32 bits can hold and must come through digit by digit as text.
  // The creator is taken from the nested name.
  rig.answer("GET", "https://api.kivora.example/places/12/product-info", 200,
             R"({"name":"Jail Yard","description":"","creator":{"name":"Ada"},"productId":12345678901234})");
  rig.answer("GET", "*/places/13/*", 404, "");
  Log log;
  rig.host().content.productInfo("12").andThen(
      [&](const engine::ProductInfo& info) { log.push_back(info.name + info.creator + info.productId); });
  rig.host().content.productInfo("13").catch_(
      [&](const std::exception_ptr& error) { log.push_back(messageOf(error)); });
  rig.settle();
  EXPECT_EQ(log, (Log{"Jail YardAda12345678901234", "HTTP 404 (HTTP/1.1 404 Not Found)"}));
}

}  // namespace
