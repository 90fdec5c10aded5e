#pragma once

// What nearly every component, thunk and test reads. A change to one of these rebuilds all programs.
#include "base/Json.h"
#include "base/Text.h"
#include "base/precompiled.h"
#include "common/http/Fetch.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Component.h"
