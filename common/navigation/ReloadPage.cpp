#include "common/navigation/ReloadPage.h"

#include "engine/Local.h"

Signal<AppPage>& ReloadPage() {
  struct OfRun {
    Signal<AppPage> signal;
  };
  return engine::local<OfRun>().signal;
}
