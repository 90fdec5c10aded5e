#pragma once

#include <cstdint>

#include "packages/vuxel/Element.h"

namespace shell {

// How many of those who voted like something: green and red, grey as long as nobody has. 203x16.
vuxel::Element voteBar(std::int64_t upVotes, std::int64_t downVotes, const Attributes& attributes = {});

}  // namespace shell
