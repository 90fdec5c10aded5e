#pragma once

#include <memory>

#include "common/analytics/Analytics.h"
#include "common/configuration/Policies.h"
#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "common/session/Session.h"
#include "common/users/UserEvents.h"
#include "engine/Owner.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Tree.h"

// What the components of a program stand in, and a single one in its test:
//
//   Rig rig;
//   Surroundings around(vuxel::make<FriendTile>({.userId = "1002"}));
//
// They find the services kelta::Store, Networking, Session, Analytics and Localization, the policy, texts, style and
// app theme. Texts and both looks follow the host's language and theme.
class Surroundings : public Owner {
 public:
  explicit Surroundings(std::unique_ptr<Networking> webClient = std::make_unique<Networking>());
  explicit Surroundings(vuxel::Element content) : Surroundings() { show(std::move(content)); }
  void show(vuxel::Element content);  // in a layer of the screen, in place of what was there

  kelta::Store store;  // of every slice
  const std::unique_ptr<Networking> networking;
  Session session{store, *networking};
  Analytics analytics;
  Localization localization;

 private:
  vuxel::Element provided();

  const UserEvents _userEvents{session};
  const AppPolicy _policy = policyOfRun();
  vuxel::Element _content;
  std::unique_ptr<vuxel::Tree> _tree;
};
