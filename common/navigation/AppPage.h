#pragma once

#include "base/Enumeration.h"

// The app's pages. The store's history, the host's navigation events and the APP_READY notification carry them by name.
ENUMERATION(AppPage,
            // tab roots
            Home, Games, AvatarEditor, Chat, More,
            // sign-in and sign-up
            Startup, Landing, Login, LoginNative, TwoStep, CaptchaNative, TelviLoginWrapper, Birthday,
            CharacterSelectionPage, UsernameSelectionPage, PasswordSelectionPage, SignUpVerificationPage,
            SinglePageSignUp,
            // content
            Catalog, ItemDetails, SellItemPage, ResellersPage, GamesList, GameDetail, SearchPage, Discussions,
            ShareGameToChat, About, Settings, DevSubs, Trades, Events,
            // shown by the host or in a web view
            GenericWebPage, SettingsSubPage, YouTubePlayer, PatronGuild, PurchaseTokka, Notifications, MyFeed,
            LogoutConfirmation, AddFriends, ViewUserProfile, ViewProfile, ViewFriends, ShareSheet,
            // page types of an edition, and the empty page
            SimplifiedMore, QxmMore, QxmAbout, None);

ENUMERATION(TransitionAnimation, None, SlideInFromRight, SlideInFromBottom);  // how a page comes

AppPage GetDefaultAppPage();  // the one that the app opens with
AppPage& firstPage();         // where those who are signed in begin: at Home, unless a program says otherwise
