/*
 * Tests the Rig, the harness that runs an engine with scripted web answers, touches and device
 * events. A test first sets up answers, then acts, and then moves time with step, advance or
 * settle; results are read only after that. Wrong use of the Rig itself, such as an unknown name
 * or a drag that moves nothing, throws Failure. Faults and unexpected requests that a test does
 * not read are reported.
 */
#include "engine/Rig.h"

#include <gtest/gtest.h>

namespace {

using Log = std::vector<std::string>;

TEST(Rig, AnswersAttemptByAttemptAndTheNewestFirst) {
  Rig rig;
  rig.answer("GET", "https://api.*/things?id=*", 200, "old");
  // Matches the same address as the older rule and wins because it is newer. Its replies are used
  // one per request, and the last one repeats: failed, 503, 200, 200.
  rig.answer("*", "*/things*", {httpReply(HttpProblem::TimedOut), httpReply(503, ""), httpReply(200, "new")});
  Log log;
  const auto ask = [&](const std::string& url) {
    rig.engine().web().request({.Url = url}).start([&log](bool success, const HttpReply& reply) {
      // Success means that a reply came, whatever its status: the 503 counts as one, a timeout
      // does not.
      log.push_back(success ? std::to_string(reply.StatusCode) + reply.Body : "failed");
    });
    rig.step();
    rig.step();
  };
  for (int i = 0; i < 4; ++i) ask("https://api.kivora.example/things?id=1");
  // No rule matches, so the request fails and is also noted as unexpected.
  ask("https://api.kivora.example/others");
  EXPECT_EQ(log, (Log{"failed", "503", "200new", "200new", "failed"}));
  EXPECT_EQ(rig.requests().size(), 5u);
  EXPECT_EQ(rig.unexpectedRequests(), (Log{"GET https://api.kivora.example/others"}));
}

TEST(Rig, ReportsFaultsThatItsTestDoesNotRead) {
  // Static, because the listener below captures nothing and can reach only what outlives the call.
  static Log reported;
  const auto before = EscapedErrors::listen([](const std::exception_ptr& error, const std::string&) {
    const std::string message = messageOf(error);
    reported.push_back(message.substr(0, message.find('\n')));
  });
  for (const bool isRead : {true, false}) {
    Rig rig;
    // One call makes two faults: the request has no answer set up, and the handler for its failure
    // throws.
    rig.engine().web().get("x").catch_([](const std::exception_ptr&) { throw Error("broken"); });
    rig.settle();
    // Reading both lists in the first round keeps them out of the report, so the two entries
    // expected below come from the second round.
    if (isRead) EXPECT_EQ(rig.scriptErrors().size() + rig.unexpectedRequests().size(), 2u);
  }
  // Puts the earlier listener back, so that later tests report their faults where they did before.
  EscapedErrors::listen(before);
  EXPECT_EQ(reported, (Log{"Unexpected request: GET https://api.kivora.example/x", "Script error: broken"}));
}

TEST(Rig, HeldAnswersComeInTheOrderOfTheirRelease) {
  Rig rig;
  const auto releaseA = rig.hold("GET", "*/a", httpReply(200, "a"));
  const auto releaseB = rig.hold("GET", "*/b", httpReply(200, "b"));
  Log log;
  for (const char* path : {"a", "b"}) {
    rig.engine().web().get(path).andThen([&](const std::string& body) { log.push_back(body); });
  }
  // However much time passes, a held answer does not come by itself.
  rig.advance(100);
  EXPECT_TRUE(log.empty());
  releaseB();
  rig.step();
  releaseA();
  rig.step();
  EXPECT_EQ(log, (Log{"b", "a"}));
}

TEST(Rig, DumpsWhatCanBeSeenInDrawingOrder) {
  Rig rig({.viewport = {200, 100}});
  const ObjectRef layer = create(
      Kind::ScreenLayer, {Name = "Page"},
      {create(Kind::Frame, {Name = "Card", Size = Length2(0, 100, 0, 50), Position = Length2(0, 150, 0, 0), ZIndex = 2},
              {create(Kind::TextLabel, {Name = "Title", Text = "Hello", Size = Length2(1, 0, 0, 20)})}),
       create(Kind::ImageLabel, {Name = "Back", Image = "UniApp/icons/friend", Size = Length2(1, 0, 1, 0)}),
       create(Kind::Frame, {Name = "Hidden", Visible = false, Size = Length2(1, 0, 1, 0)}),
       create(Kind::Frame, {Name = "Outside", Size = Length2(0, 10, 0, 10), Position = Length2(1, 0, 0, 0)}),
       create(Kind::TextBox, {Name = "Password", Text = "secret", TextInputType = TextInput::Password,
                              Size = Length2(0, 10, 0, 10)})});
  layer->setParent(&rig.engine().root());
  Log log;
  for (const Rig::Shown& shown : rig.dump())
    log.push_back(shown.path + " " + shown.kind + " " + shown.text + shown.image);
  // Card is created first but drawn last because of its ZIndex, with its child after it. Hidden is
  // invisible, Outside begins at x = 200 where the screen ends, and the password box is listed
  // without its text.
  EXPECT_EQ(log, (Log{"Page/Back ImageLabel UniApp/icons/friend", "Page/Password TextBox ", "Page/Card Frame ",
                      "Page/Card/Title TextLabel Hello"}));
  EXPECT_EQ(rig.findText("Hello").get(), &rig.find("Card/Title"));
  // The title covers only the top 20 of the card, so a point at y = 30 hits the card itself.
  EXPECT_EQ(rig.objectAt({160, 30}).get(), &rig.find("Card"));
  EXPECT_EQ(rig.dump().back().rect, Rect(150, 0, 250, 20));
  // rect is the whole box, from 150 to 250; seen is cut at the screen's width of 200.
  EXPECT_EQ(rig.dump().back().seen, Rect(150, 0, 200, 20));
  EXPECT_THROW(rig.find("Title/Card"), Failure);
}

TEST(Rig, DragsACanvasByExactlyAsMuchPastItsEndsToo) {
  Rig rig;
  const ObjectRef frame =
      create(Kind::ScrollingFrame, {Size = Length2(0, 200, 0, 200), CanvasSize = Length2(0, 0, 0, 1000)});
  create(Kind::ScreenLayer, {}, {frame})->setParent(&rig.engine().root());
  rig.step();
  const auto y = [&] { return frame->get(CanvasPosition).y; };
  // Dragging up by 120 moves the canvas forward by 120. The drag ends at rest, so nothing glides
  // on afterwards.
  rig.drag(*frame, {0, -120});
  EXPECT_NEAR(y(), 120, 1e-6);
  rig.advance(1);
  EXPECT_NEAR(y(), 120, 1e-6);  // let go at rest

  double atRelease = 0;
  // The position is taken at the moment of release, because the canvas springs back afterwards:
  // 120 - 150 = -30 at release, 0 a second later.
  const Connection end = rig.engine().input().ended.connect([&](const Input&, bool) { atRelease = y(); });
  rig.drag(*frame, {0, 150});
  EXPECT_NEAR(atRelease, -30, 1e-6);
  rig.advance(1);
  EXPECT_NEAR(y(), 0, 1e-6);

  double velocity = 0;
  const Connection speed =
      rig.engine().input().ended.connect([&](const Input&, bool) { velocity = frame->get(ScrollVelocity).y; });
  // Let go while moving at 600 per second. The velocity has the finger's sign, so it is negative
  // while the position grows, and the canvas glides on past 200.
  rig.drag(*frame, {0, -200}, 600);
  EXPECT_NEAR(atRelease, 200, 1e-6);
  EXPECT_NEAR(velocity, -600, 60);
  rig.advance(1);
  EXPECT_GT(y(), 250);
  // The canvas is no wider than its window, so a sideways drag cannot move it, and the layer is no
  // scrolling frame. Both must fail loudly instead of passing as drags without effect.
  EXPECT_THROW(rig.drag(*frame, {50, 0}), Failure);
  EXPECT_THROW(rig.drag(*frame->parent(), {0, 50}), Failure);
}

TEST(Rig, PlaysTheDeviceByName) {
  Rig rig;
  Log log;
  const Connection events = rig.host().native.event.connect(
      [&](const std::string& space, const std::string& type, const std::string&) { log.push_back(space + type); });
  rig.set("screen.viewport", Json::List{800, 600.5});
  rig.fire("host.event", {"a", "b", "{}"});
  // What the device sends waits for the next step, so nothing is heard yet.
  EXPECT_TRUE(log.empty());
  rig.step();
  EXPECT_EQ(log, (Log{"ab"}));
  EXPECT_EQ(rig.host().screen.viewport.get(), (Vector2{800, 600.5}));
  // A value of the wrong shape, an unknown name and a wrong number of arguments are all refused.
  EXPECT_THROW(rig.set("screen.viewport", 800), Failure);
  EXPECT_THROW(rig.set("screen.depth", 1), Failure);
  EXPECT_THROW(rig.fire("host.event", {"a"}), Failure);
}

TEST(Rig, AdvancesByWholeSecondsAndCountsWhatLives) {
  Rig rig;
  const Engine::Living before = rig.engine().living();
  {
    const ObjectRef frame = create(Kind::Frame);
    frame->listen(rig.engine().heartbeat, [](double) {});
    // Due long after the 2.5 s below, so the count can return to its old value only if destroying
    // the frame drops the timer, and the listener with it.
    frame->after(100, [] {});
    EXPECT_NE(rig.engine().living(), before);
    frame->destroy();
  }
  rig.advance(2.5);
  EXPECT_DOUBLE_EQ(rig.engine().now(), 2.5);
  EXPECT_EQ(rig.engine().living(), before);
}

}  // namespace
