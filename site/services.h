#pragma once

namespace site {

class Site;

// One function for each file in services/.
void addAssets(Site& site);
void addLocalization(Site& site);
void addPlaces(Site& site);
void addThumbnails(Site& site);

inline void addServices(Site& site) {
  addAssets(site);
  addLocalization(site);
  addPlaces(site);
  addThumbnails(site);
}

}  // namespace site
