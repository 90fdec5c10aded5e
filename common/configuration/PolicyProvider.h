#pragma once

#include "common/configuration/Policies.h"
#include "packages/vuxel/Component.h"

// The edition's policy, while rendering: `policy().getUseBottomBar()`. Programs give it with vuxel::Provide.
inline const AppPolicy& policy() { return vuxel::context<AppPolicy>(); }
