#pragma once

#include <optional>
#include <string>

class Json;

struct GameMediaEntry {  // a picture or a video of a game
  std::string id = {}, imageId = {};
  int assetTypeId = 0;  // a GameMediaImageType; the service may send others
  std::string videoHash = {}, videoTitle = {};
  bool approved = false;
  bool operator==(const GameMediaEntry&) const = default;

  static GameMediaEntry fromJsonData(const Json& json);  // warns of an unknown kind
};

struct GameSocialLink {
  std::string url = {}, title = {};
  std::string type = {};  // mostly a name of SocialMediaType
  bool operator==(const GameSocialLink&) const = default;

  static GameSocialLink fromJsonData(const Json& json);
};

struct SponsoredEvent {
  std::string name = {}, title = {}, imageUrl = {};
  std::string pageType = {}, pagePath = {};  // "Sponsored"; where its page lies on the site
  bool operator==(const SponsoredEvent&) const = default;

  static SponsoredEvent fromJsonData(const Json& json);
};
