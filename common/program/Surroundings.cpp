#include "common/program/Surroundings.h"

#include "common/events/ConnectionState.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppTheme.h"
#include "common/style/UIKivoUniversalAppConfig.h"
#include "engine/Engine.h"
#include "engine/Host.h"

using namespace vuxel;

Surroundings::Surroundings(std::unique_ptr<Networking> webClient)
    : networking(std::move(webClient)), localization(engine::current().host().locale.current.get()) {
  uikivo::init(UIKivoUniversalAppConfig());
  keep(followConnection(store));
  engine::Host& host = engine::current().host();
  listen(host.locale.current.changed, [this, &host] { localization.SetLocale(host.locale.current.get()); });
  listen(host.native.theme.changed, [this] {
    if (_tree) _tree->update(provided());
  });
}

void Surroundings::show(Element content) {
  _content = std::move(content);
  if (_tree) return _tree->update(provided());
  _tree = std::make_unique<Tree>(provided(), engine::current().root().ref(), "Screen");
}

Element Surroundings::provided() {
  const std::string chosen = engine::current().host().native.theme.get();
  const std::string theme = chosen.empty() ? "dark" : chosen;
  Element around = ScreenLayer({}, {{"Page", _content}});
  const auto provide = [&around](auto value) { around = Provide(std::move(value), {{"Screen", around}}); };
  around = InTheme(theme, around);
  around = LocalizationProvider(localization, {{"Screen", around}});
  provide(_policy);
  provide(&analytics);
  provide(networking.get());
  provide(&session);
  provide(&store);
  return around;
}
