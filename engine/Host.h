#pragma once

#include "engine/host/Analytics.h"
#include "engine/host/Browser.h"
#include "engine/host/Clipboard.h"
#include "engine/host/Console.h"
#include "engine/host/Content.h"
#include "engine/host/Device.h"
#include "engine/host/Game.h"
#include "engine/host/Locale.h"
#include "engine/host/NativeHost.h"
#include "engine/host/Players.h"
#include "engine/host/Refusals.h"
#include "engine/host/Screen.h"
#include "engine/host/Settings.h"
#include "engine/host/Sounds.h"
#include "engine/host/Storage.h"
#include "engine/host/ToolHost.h"
#include "engine/inspection/AssetInspector.h"

namespace engine {

// The device, the native host and the platform around a program. Whatever may fail throws; a test refuses it by name.
struct Host {
  explicit Host(Engine& engine)
      : native(refusals),
        screen(refusals),
        device(refusals),
        players(engine),
        content(engine, refusals),
        tool(refusals) {}
  Refusals refusals;
  NativeHost native;
  Browser browser;
  Screen screen;
  Keyboard keyboard;
  Clipboard clipboard;
  Storage storage;
  Memory memory;
  Settings settings;
  Device device;
  Players players;
  Locale locale;
  AnalyticsService analytics;
  Content content;
  Game game;
  App app;
  Zone zone;
  ToolHost tool;
  Console console;
  Sounds sounds;
  AssetInspector assetInspector;
};

}  // namespace engine
