#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

// Covers its parent while something that the person has asked for is under way: nothing below can be touched.
vuxel::Element ResponseIndicator();
vuxel::Element WaitingSign();  // the same without the cover: one can go on

}  // namespace chat
