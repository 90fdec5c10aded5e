#pragma once

#include "base/Enumeration.h"

// Why a game can or cannot be played. The games service may send others.
ENUMERATION(PlayabilityStatus, UnplayableOtherReason, Playable, GuestProhibited, GameUnapproved, IncorrectConfiguration,
            UniverseRootPlaceIsPrivate, InsufficientPermissionFriendsOnly, InsufficientPermissionGroupOnly,
            DeviceRestricted, UnderReview, PurchaseRequired, AccountRestricted, TemporarilyUnavailable);
ENUMERATION(PlayButtonStates, Loading, Playable, PaidAccess, Private, UnplayableOther);
ENUMERATION(ReasonForNotVoteable, PlayGame, FloodCheckThresholdMet, AssetNotVoteable);
ENUMERATION(VoteStatus, VotedUp, VotedDown, NotVoted);
ENUMERATION(SocialMediaType, Twitter, Facebook, Discord, KivoraGroup, YouTube, Twitch);
