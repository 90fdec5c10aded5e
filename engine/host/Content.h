#pragma once

#include <string>
#include <vector>

#include "base/Promise.h"

class Engine;

namespace engine {

class Refusals;

struct ProductInfo {
  std::string name, description, creator, productId;
  std::string created = {}, updated = {}, genre = {};  // the dates as the platform writes them
  int assetType = 0;                                   // the platform's number; 0: unknown
  int membershipLevel = 0;                             // that one needs to buy it
};

// What the platform knows and shows of its people and places.
class Content : public TaskOwner {
 public:
  struct Thumbnail {
    std::string address;
    bool isFinal = true;  // off: the site still draws it, ask again
  };

  Content(Engine& engine, const Refusals& refusals) : _engine(engine), _refusals(refusals) {}

  // Both may fail. A type is like "AvatarHeadShot", a size like "150x150".
  Promise<Thumbnail> userThumbnail(std::string userId, std::string type, std::string size);
  Promise<ProductInfo> productInfo(std::string placeId);
  Promise<Done> preload(std::vector<std::string> addresses);  // ends after the attempt, whatever came of it
  std::string webAddress(const std::string& picture) const;   // where its bytes are; "" for the client's own pictures
  int queuedLoads() const { return _loads; }

  class Loading {  // counts as a load while it stands
   public:
    explicit Loading(Content& content) : _count(content._loads) { ++_count; }
    ~Loading() { --_count; }
    Loading(const Loading&) = delete;
    Loading& operator=(const Loading&) = delete;

   private:
    int& _count;
  };

 private:
  Engine& _engine;
  const Refusals& _refusals;
  int _loads = 0;
};

}  // namespace engine
