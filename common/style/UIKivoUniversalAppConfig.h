#pragma once

#include "common/configuration/Features.h"
#include "packages/uikivo/Style.h"

// Every program hands this to uikivo::init before its first render.
inline uikivo::Config UIKivoUniversalAppConfig() {
  return {.fixToastResizeConfig = flags::GetFFlagUniAppUseUIKivoToasts(),
          .expandableTextAutomaticResizeConfig = flags::GetFFlagUniCatalogRefactorSpawns()};
}
