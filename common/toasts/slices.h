#pragma once

#include "base/Shared.h"
#include "common/toasts/ToastMessage.h"
#include "packages/kelta/Slice.h"

namespace slices {
extern const kelta::Slice<Shared<ToastMessage>> CurrentToastMessage;  // null for none; an equal new one shows again
}
