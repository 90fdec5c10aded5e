#pragma once

#include "packages/vuxel/Element.h"

namespace host {

vuxel::Element Output(double height);  // what plug-ins have printed, the newest last

}  // namespace host
