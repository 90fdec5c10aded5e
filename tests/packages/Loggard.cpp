/*
 * Sends messages into loggers that form a tree and collects what their sinks receive. A message
 * climbs from its logger through the parents, and a sink takes it if its level admits it; on the
 * way the text is filled in from arguments and from the contexts along that path. The last test
 * turns to Logging, whose warnings go to the engine's printed signal unless a capture is running.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "packages/loggard/Logger.h"
#include "packages/loggard/Logging.h"

namespace {

using loggard::Context;
using loggard::Level;
using loggard::Logger;
using testing::ElementsAre;
using Lines = std::vector<std::string>;

// The sink keeps a reference to lines, so the vector must stay in place for as long as anything is
// logged. Without a level the sink takes nothing, which is how an unreadable level name ends up.
Shared<loggard::Sink> collecting(Lines& lines, std::optional<Level> level = Level::Trace) {
  return share(
      loggard::Sink{level, [&lines](const std::string& message, const Context&) { lines.push_back(message); }});
}

TEST(Loggard, SinksTakeTheirLevelsFromAllLoggersBelow) {
  const Logger root;
  const Logger early = root.child("early");
  const Logger sibling = root.child("sibling");
  // The sinks hold references to these values while more are added; a std::map never moves its
  // elements, a vector would.
  std::map<std::string, Lines> lines;
  for (const char* const level : {"ERROR", "warning", "Info", "dEBUG", "TrAcE", "invalid"}) {
    root.addSink(collecting(lines[level], loggard::fromString(level)));
  }
  sibling.addSink(collecting(lines["sibling"]));
  // One child was made before the sinks were added and one after; both must reach them. Two
  // loggers send five messages each, so a sink for warnings gets 2 × 2 = 4. The sibling's sink
  // gets none, as messages do not go sideways.
  for (const Logger& logger : {early, root.child("late")}) {
    logger.error("e");
    logger.warning("w");
    logger.info("i");
    logger.debug("d");
    logger.trace("t");
  }
  EXPECT_EQ(lines["ERROR"].size(), 2u);
  EXPECT_EQ(lines["warning"].size(), 4u);
  EXPECT_EQ(lines["Info"].size(), 6u);
  EXPECT_EQ(lines["dEBUG"].size(), 8u);
  EXPECT_EQ(lines["TrAcE"].size(), 10u);
  EXPECT_TRUE(lines["invalid"].empty());
  EXPECT_TRUE(lines["sibling"].empty());
}

TEST(Loggard, FillsInArgumentsAndContext) {
  const Logger logger("log1");
  Lines lines;
  logger.addSink(collecting(lines));
  // A context value may be a function, which is asked when a message needs it.
  logger.setContext({{"bar", std::string("baz")}, {"now", [] { return std::string("12:00"); }}});
  logger.info("foo {} {}", "bar", 1.5);
  logger.info("{loggerName} {bar} {now} {unknown} {");
  // A false or empty argument uses up its placeholder but leaves the braces standing, so there is
  // no complaint about the number of arguments.
  logger.info("{} {}", false, std::optional<int>());
  logger.info("foo {}", 1, 2);
  // Braces that come from an argument are not filled again: the first pair is the argument itself,
  // the second lacks one.
  logger.info("foo {} {}", "{}");
  logger.info("foo", 7);
  EXPECT_THAT(lines, ElementsAre("foo bar 1.5", "log1 baz 12:00 unknown {", "{} {}",
                                 "foo 1\nLOGGARD INTERNAL: Too many arguments given for format string",
                                 "foo {} {}\nLOGGARD INTERNAL: Too few arguments given for format string",
                                 "foo\nLOGGARD INTERNAL: Too many arguments given for format string"));
}

// The nearest context wins, so y is 3 for c although its parents say 2 and 1. Prefixes add up
// instead, outermost first, and are filled in themselves: "{a}: " becomes "A: ". The logger d has
// no context and takes on that of whichever parent it has at the moment.
TEST(Loggard, ContextAndPrefixesComeDownTheTree) {
  const Logger a("a"), b("b"), c("c"), d("d");
  c.setParent(b);
  b.setParent(a);
  Lines lines;
  Context seen;
  a.addSink(collecting(lines));
  a.addSink(share(loggard::Sink{Level::Info, [&](const std::string&, const Context& context) { seen = context; }}));
  a.setContext({{"a", std::string("A")}, {"y", std::string("1")}, {"prefix", std::string("{a}: ")}});
  b.setContext({{"b", std::string("B")}, {"y", std::string("2")}, {"prefix", std::string("b: ")}});
  c.setContext({{"c", std::string("C")}, {"y", std::string("3")}});
  c.info("{a} {b} {c} {y}");
  d.setParent(b);
  d.info("{y}");
  d.setParent(c);
  d.info("{y}");
  EXPECT_THAT(lines, ElementsAre("A: b: A B C 3", "A: b: 2", "A: b: 3"));
  // The context handed to a sink carries the message as it was written, before filling in and
  // without prefixes.
  EXPECT_EQ(std::get<std::string>(seen["rawMessage"]), "{y}");
  EXPECT_EQ(std::get<std::string>(seen["level"]), "Info");
  // d already hangs below a by way of c and b, so this would close a circle.
  EXPECT_THROW(a.setParent(d), Error);
}

TEST(Loggard, AMessageThatNobodyTakesAsksNobody) {
  const Logger logger;
  Lines lines;
  logger.addSink(collecting(lines, Level::Error));
  // Being asked leaves a line in the same list, so an empty list proves both that no message
  // arrived and that the function was not called.
  logger.setContext({{"costly", [&] { return lines.emplace_back("asked"); }}});
  logger.debug("{costly}");
  EXPECT_TRUE(lines.empty());
}

TEST(Logging, CapturesInsteadOfPrinting) {
  Engine engine;
  Lines printed;
  const Connection listening = engine.printed.connect([&](const std::string& line, bool) { printed.push_back(line); });
  Logging::LogInfo inner;
  const Logging::LogInfo outer = Logging::capture([&] {
    Logging::warn("one");
    inner = Logging::capture([] { Logging::warn("two"); });
    // The capture that fails has to be undone on the way out, or "three" would not reach the outer
    // one.
    EXPECT_THROW(Logging::capture([] { throw Error("broken"); }), Error);
    Logging::warn("three");
  });
  Logging::warn("printed");
  // An inner capture does not hide its warnings from the outer one: "two" is in both.
  EXPECT_THAT(outer.warnings, ElementsAre("one", "two", "three"));
  EXPECT_THAT(inner.warnings, ElementsAre("two"));
  EXPECT_EQ(outer.text(), "LogInfo\n\tWarnings (3):\n\t\tone\n\t\ttwo\n\t\tthree");
  EXPECT_THAT(printed, ElementsAre("printed"));
}

}  // namespace
