#include "common/toasts/slices.h"

#include "common/toasts/actions.h"
#include "packages/kelta/handlers.h"

const kelta::Slice<Shared<ToastMessage>> slices::CurrentToastMessage{
    "CurrentToastMessage", nullptr, kelta::put(&actions::SetCurrentToastMessage::toastMessage),
    kelta::ResetOn<actions::RemoveCurrentToastMessage>()};
