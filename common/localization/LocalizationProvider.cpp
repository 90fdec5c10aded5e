#include "common/localization/LocalizationProvider.h"

#include "common/errors/mutedError.h"
#include "common/localization/Localization.h"
#include "packages/vuxel/Component.h"

namespace {

struct Texts {
  Localization* localization = nullptr;
  std::string locale;  // that they were last shown in
  bool operator==(const Texts&) const = default;
};

struct ProviderProps {
  Localization* localization = nullptr;
  vuxel::Children children = {};
  bool operator==(const ProviderProps&) const = default;
};

class Provider : public vuxel::Component<ProviderProps, Texts> {
  void init() override {
    const auto show = [this, given = props.localization] {
      setState([&](Texts& texts) { texts = {given, given->GetLocale()}; });
    };
    show();
    listen(props.localization->changed, show);
  }
  vuxel::Element render() override {
    return vuxel::Provide(state.localization, {{"Texts", vuxel::Provide(state, props.children)}});
  }
};

}  // namespace

vuxel::Element LocalizationProvider(Localization& localization, vuxel::Children children) {
  return vuxel::make<Provider>({.localization = &localization, .children = std::move(children)});
}

const Localization& localization() { return *vuxel::context<Texts>().localization; }

std::string text(std::string_view key, const TextArguments& arguments) {
  const Localization& texts = localization();
  try {
    return texts.Format(key, arguments);
  } catch (const Error& missing) {
    mutedError(missing.what());
    return {};
  }
}
