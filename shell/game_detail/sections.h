#pragma once

#include "base/Shared.h"
#include "packages/vuxel/Element.h"
#include "shell/games/Place.h"

// What there is to tell of a game: the sections of its page. While rendering.
namespace shell {

vuxel::Element ratingOf(const Place& place, const ObjectRef& below);  // the box below its section
vuxel::Element imagesOf(const Place& place);                          // three at least
vuxel::Element badgesOf(const Place& place);                          // four at least
vuxel::Element gamesLike(const std::vector<Shared<Place>>& related);
vuxel::Element detailsOf(const Place& place);

inline constexpr std::size_t MOST_RELATED = 4;

}  // namespace shell
