#pragma once

#include "chat/web/HttpDebug.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct DebugOverlayProps {
  bool operator==(const DebugOverlayProps&) const = default;
};
struct DebugOverlayState {
  bool isOpen = false;
  bool operator==(const DebugOverlayState&) const = default;
};

// A list of the chat's web calls over everything else, and beside it of the actions that somebody traces. Control and H
// open and close it; its buttons print what a call has sent and received.
class DebugOverlay : public vuxel::Component<DebugOverlayProps, DebugOverlayState> {
  void init() override;
  vuxel::Element render() override;
  vuxel::Element renderCall(const HttpDebug::Record& record) const;
};

}  // namespace chat
