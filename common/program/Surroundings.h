#pragma once

#include <memory>

#include "common/analytics/Analytics.h"
#include "common/configuration/Policies.h"
#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "engine/Owner.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Tree.h"

// What the components of a program stand in, and a single one in its test:
//
//   Rig rig;
//   Surroundings around(vuxel::make<FriendTile>({.userId = "1002"}));
//
// They find the services kelta::Store, Networking, Analytics and Localization, the policy, texts and style. Texts and
// style follow the host's language and theme.
class Surroundings : public Owner {
 public:
  Surroundings();
  explicit Surroundings(vuxel::Element content) : Surroundings() { show(std::move(content)); }
  void show(vuxel::Element content);  // in a layer of the screen, in place of what was there

  // Whoever brings another web client or policy does so before anything is shown.
  kelta::Store store;  // of every slice
  std::unique_ptr<Networking> networking = std::make_unique<Networking>();
  Analytics analytics;
  AppPolicy policy = policyOfRun(DefaultPolicy());
  Localization localization;

 private:
  vuxel::Element provided();

  vuxel::Element _content;
  std::unique_ptr<vuxel::Tree> _tree;
};
