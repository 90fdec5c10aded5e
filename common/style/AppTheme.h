#pragma once

#include <string>

#include "engine/Values.h"
#include "packages/vuxel/Component.h"

// The colours and fonts of the app's older widgets, beside the design system's style; both follow one theme name.
struct AppTheme {
  struct TextStyle {
    ::Color Color = {};
    FontFace Font = {};
  };
  struct Button {  // a round box with a text
    ::Color Color = {}, OnPress = {}, Disabled = {};
    ::Color Text = {}, Border = {};  // a button without an outline has a transparent one
    bool operator==(const Button&) const = default;
  };
  struct Card {
    ::Color Background = {};
    TextStyle Title = {};
  };
  struct States {
    ::Color Off = {}, On = {}, OnPress = {}, Disabled = {}, Loading = {};
  };
  struct Strips {  // the edges that stand for further pictures below the first: each a step more transparent
    ::Color Color = {};
    double TransparencyStep = 0;
    bool operator==(const Strips&) const = default;
  };
  struct AmbientImage {  // far behind a page; without a picture, its plain ground is seen
    std::string Image = {};
    Vector2 Size = {1024, 1024};
    ::Color Tint = {::Color(), 1};  // laid over it
  };

  std::string Name = {};
  ::Color Background = {};  // of pages

  struct {
    ::Color Background = {}, Divider = {};
    TextStyle Title = {}, Message = {};
    FontFace ButtonFont = {};
  } AlertWindow = {};
  struct {
    ::Color Background = {};
    TextStyle Text = {};
    double TextSize = 18;
  } TelviButton = {};
  struct {
    ::Color Background = {}, Title = {}, Subtitle = {};
    double TitleSize = 24, SubtitleSize = 12;
  } ChatTopBar = {};

  Button ContextPrimaryButton = {}, SecondaryButton = {}, SystemPrimaryButton = {};
  double LoadingTransparency = 0;  // of a primary button while it waits
  struct {
    States Border = {}, Fill = {}, Icon = {};
  } IconButton = {};

  struct {
    ::Color Background = {}, Divider = {};
    TextStyle Title = {};
    double DisabledTitleTransparency = 0.5, DisabledIconTransparency = 0.7;
    ::Color Icon = {}, OnIcon = {}, OnPress = {}, Content = {};
  } ContextualMenu = {};

  Card GameCard = {};
  struct {
    AmbientImage LoadingBackground = {};
  } GameDetails = {};
  struct {
    ::Color Item = {}, VideoIcon = {};
    Strips Loading = {}, Loaded = {};
  } GameMediaAccordion = {};

  TextStyle IconCards = {}, BodyText = {};
  ::Color ScrollBar = {};
  ::Color ShimmerPanel = {};
  struct {
    std::string Image = {};
    double AspectRatio = 0.876, Transparency = 0;
  } ShimmerAnimation = {};
  struct {
    ::Color Background = {};
    TextStyle Header = {}, ContentText = {};
  } Widget = {};
};

const AppTheme& DeprecatedDarkTheme();
const AppTheme& DeprecatedLightTheme();

// Gives the theme of that name, the dark one for an unknown name, to everything below.
vuxel::Element ThemeProvider(std::string_view themeName, vuxel::Children children);

// The content in a theme of its own, whatever the rest of the app has: its style and its AppTheme.
vuxel::Element InTheme(const std::string& themeName, vuxel::Element content);

const AppTheme& appTheme();  // while rendering
