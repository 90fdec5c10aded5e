#pragma once

#include "base/Enumeration.h"

// The dialogs and sheets over the pages; at most one at a time.
ENUMERATION(OverlayType, PlacesList, PeopleList, GameDetailMore, PurchaseGame, PurchaseGameTokkaShortfall,
            LeaveKivoraAlert, ConfirmSignOut, PremiumMigrationNotice, AutoUpgradePrompt, DevSubMore,
            DevSubConfirmCancel, PurchaseCatalogItem, InsufficentTokkaPrompt, LeaveCatalogToAvatarPrompt,
            CatalogContextMenu, SellItemPrompt, RemoveCurrentlySellingItemPrompt, SaveOutfitPrompt,
            PremiumSellOnlyPrompt, ThingDetails, SignUpBirthdayPickerOverlay);
