#include "common/session/Session.h"

#include <gtest/gtest.h>

#include "common/http/Fetch.h"
#include "common/http/Networking.h"
#include "common/session/lastSaves.h"
#include "engine/Rig.h"

namespace {

int done = 0;

Promise<Done> waitLong(Session& session) {
  (void)co_await wait(5);  // nothing but the session would end it
  ++done;
  session.dispatch(actions::UpdateFetchingStatus{"seen", RetrievalStatus::Done});
  co_return Done{};
}

Promise<Done> saveFor(double seconds) {
  (void)co_await wait(seconds);
  co_return Done{};
}

const Fetch<Done(Session&)> WAIT_LONG{"WaitLong", waitLong};

class SessionTest : public testing::Test {
 protected:
  SessionTest() {
    done = 0;
    session.begin("1001");
  }

  Rig rig;
  kelta::Store store;
  Networking networking;
  Session session{store, networking};
};

TEST_F(SessionTest, WhatWorksForAUserEndsWithTheLogOut) {
  (void)waitLong(session);
  endRequestSession(session);
  rig.advance(10);
  EXPECT_EQ(done, 0);
  EXPECT_EQ(session.userId(), "");
}

TEST_F(SessionTest, ALogOutWaitsForWhatIsSavedButNotForLong) {
  const auto save = [&](double seconds) { return [seconds] { holdLogOut(saveFor(seconds)); }; };
  const auto isSaved = [&](const Promise<Done>& saved, double seconds) {
    rig.advance(seconds);
    return saved.isSettled();
  };
  EXPECT_TRUE(isSaved(lastSaves(session), 0));
  session.listen(loggingOut(), save(0.5));
  session.listen(loggingOut(), save(1));
  const Promise<Done> quick = lastSaves(session);
  EXPECT_FALSE(isSaved(quick, 0.9));
  EXPECT_TRUE(isSaved(quick, 0.2));
  session.listen(loggingOut(), save(60));
  const Promise<Done> slow = lastSaves(session);
  EXPECT_FALSE(isSaved(slow, 1.9));
  EXPECT_TRUE(isSaved(slow, 0.2));
  const Promise<Done> nobodys = lastSaves(session);
  endRequestSession(session);  // another user is here: the log-out is not theirs
  EXPECT_FALSE(isSaved(nobodys, 10));
}

TEST_F(SessionTest, AFetchThatItEndsHasNotFailed) {
  (void)WAIT_LONG(session);
  endRequestSession(session);
  EXPECT_EQ(WAIT_LONG.GetFetchingStatus(store.state()), RetrievalStatus::NotStarted);
  session.begin("1002");
  (void)WAIT_LONG(session);  // the next user's own
  rig.advance(10);
  EXPECT_EQ(done, 1);
  EXPECT_EQ(WAIT_LONG.GetFetchingStatus(store.state()), RetrievalStatus::Done);
}

}  // namespace
