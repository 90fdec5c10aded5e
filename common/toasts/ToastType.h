#pragma once

#include "base/Enumeration.h"

ENUMERATION(ToastType, NetworkingError, QuickLaunchError, PlayButtonError, PurchaseMessage, GameFollowError,
            SuccessConfirmation, InformationMessage);
