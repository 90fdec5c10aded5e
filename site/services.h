#pragma once

namespace site {

class Site;

// One function for each file in services/.
void addAssets(Site& site);
void addChat(Site& site);
void addFriends(Site& site);
void addLocalization(Site& site);
void addMetrics(Site& site);
void addPlaces(Site& site);
void addThumbnails(Site& site);

inline void addServices(Site& site) {
  addAssets(site);
  addChat(site);
  addFriends(site);
  addLocalization(site);
  addMetrics(site);
  addPlaces(site);
  addThumbnails(site);
}

}  // namespace site
