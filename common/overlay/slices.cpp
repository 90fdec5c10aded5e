#include "common/overlay/slices.h"

#include "common/overlay/actions.h"

const kelta::Slice<OpenOverlay> slices::CentralOverlay{
    "CentralOverlay", {}, [](const OpenOverlay&, const actions::SetCentralOverlay& action) {
      return OpenOverlay{action.overlayType, action.arguments};
    }};
