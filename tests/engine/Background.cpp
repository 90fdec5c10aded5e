#include "engine/Background.h"

#include <gtest/gtest.h>

#include <atomic>

#include "engine/Owner.h"
#include "engine/Rig.h"

namespace {

TEST(Background, ResultsAndFailuresComeInALaterFrame) {
  Rig rig;
  std::string log;
  engine::inBackground([] { return 6 * 7; }).andThen([&](int result) { log += std::to_string(result); });
  engine::inBackground([]() -> int { throw Failure(" and no"); }).catch_([&](const std::exception_ptr& error) {
    log += messageOf(error);
  });
  EXPECT_EQ(log, "");
  rig.settle();
  EXPECT_EQ(log, "42 and no");
}

TEST(Background, ThePictureGoesOnMeanwhileAndNobodyHearsOfAnEndedOwnersWork) {
  struct Program : Owner {};
  std::atomic<bool> mayEnd = false;
  Rig rig;
  engine::local<engine::BackgroundOptions>().isAwaited = false;
  const auto work = [&] {
    while (!mayEnd) std::this_thread::yield();
    return 1;
  };
  int results = 0;
  auto program = std::make_unique<Program>();
  const auto waited = engine::inBackground(work);
  const auto dropped = engine::inBackground(work);
  waited.andThen([&](int result) { results += result; });
  dropped.andThen([&](int result) { results += 10 * result; });
  program->run(dropped);
  for (int frame = 0; frame < 5; ++frame) rig.step();
  EXPECT_EQ(results, 0);
  mayEnd = true;
  program.reset();
  while (!waited.isSettled()) rig.step();
  EXPECT_EQ(results, 1);
}

TEST(Background, SharedWorkIsDoneOnceEach) {
  const Rig rig;
  engine::Workers workers;
  for (const std::size_t count : {0, 1, 500}) {
    std::vector<std::atomic<int>> done(count);
    workers.share(static_cast<int>(count), [&](int part) { ++done[static_cast<std::size_t>(part)]; });
    for (const auto& times : done) EXPECT_EQ(times, 1);
  }
}

}  // namespace
