#pragma once

#include "avatar/pages/Category.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct CatalogPageProps {  // from the store
  PagePlace place = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  Vector2 screen = {};
  bool operator==(const CatalogPageProps&) const = default;
};

// The shop for things to wear: the figure above, which tries on what is tapped, and the things below, or beside each
// other on a turned screen.
class CatalogPage : public vuxel::Component<CatalogPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void open(PagePlace place) const;
  Promise<Done> fetch() const;
};

struct CatalogSearchProps {
  std::string searchUuid = {};
  // From the store.
  std::string keyword = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  Vector2 screen = {};
  bool operator==(const CatalogSearchProps&) const = default;
};

// What a search in the catalog has found.
class CatalogSearch : public vuxel::Component<CatalogSearchProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void willUnmount() override;
  vuxel::Element render() override;
};

}  // namespace avatar
