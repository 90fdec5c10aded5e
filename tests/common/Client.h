#pragma once

#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/http/Networking.h"
#include "common/session/Session.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"
#include "site/Site.h"

// The session of a user who is signed in, and the site's answers.
class Client : public testing::Test {
 protected:
  Client() {
    rig.host().players.local.set(engine::LocalPlayer{.id = me});
    session.begin(me);
    store.dispatch(actions::SetLocalUserId{me});
  }
  template <class T>
  T valueOf(const kelta::Slice<T>& slice) const {
    return store.state()[slice];
  }
  template <class T>
  T result(Promise<T> promise) {  // throws what it failed with
    std::optional<Result<T>> result;
    promise.outcome().andThen([&](const Result<T>& given) { result = given; });
    rig.advance(1);
    return result.value().unwrap();
  }

  site::Site site;
  const UserId me = site.world.userId;
  Rig rig{{.site = site.responder()}};
  Networking networking;
  kelta::Store store;
  Session session{store, networking};
};
