#include "common/program/Surroundings.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/UIKivoUniversalAppConfig.h"
#include "engine/Engine.h"
#include "engine/Host.h"

using namespace vuxel;

Surroundings::Surroundings() : localization(engine::current().host().locale.current.get()) {
  uikivo::init(UIKivoUniversalAppConfig());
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
  const std::string theme = engine::current().host().native.theme.get();
  Element around = ScreenLayer({}, {{"Page", _content}});
  const auto provide = [&around](auto value) { around = Provide(std::move(value), {{"Screen", around}}); };
  around = AppStyleProvider({.themeName = theme.empty() ? "dark" : theme}, {{"Screen", around}});
  around = LocalizationProvider(localization, {{"Screen", around}});
  provide(policy);
  provide(&analytics);
  provide(networking.get());
  provide(&store);
  return around;
}
