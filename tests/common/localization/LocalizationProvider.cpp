#include "common/localization/LocalizationProvider.h"

#include <gtest/gtest.h>

#include "common/localization/Localization.h"
#include "engine/Rig.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Tree.h"

namespace {

struct GreetingProps {
  std::string key = "Common.Presence.Label.Online";
  int* renders = nullptr;
  bool operator==(const GreetingProps&) const = default;
};
class Greeting : public vuxel::Component<GreetingProps> {
 public:
  vuxel::Element render() override {
    ++*props.renders;
    return vuxel::TextLabel({Text = text(props.key)});
  }
};

class LocalizationProviderTest : public testing::Test {
 protected:
  vuxel::Element greeting(GreetingProps props = {}) {
    props.renders = &renders;
    return vuxel::make<Greeting>(props);
  }
  std::string shown() {
    rig.step();
    return rig.find("Greeting").get(Text);
  }
  Rig rig;
  int renders = 0;
  Localization spanish{"es-es"};
};

TEST_F(LocalizationProviderTest, ReadersFollowTheLocaleOfTheirTexts) {
  rig.host().locale.current.set("de-de");  // the engine's is not theirs
  const vuxel::Tree tree(LocalizationProvider(spanish, {{"Greeting", greeting()}}), rig.engine().root().ref(), "Tree");
  EXPECT_EQ(shown(), "En línea");
  spanish.SetLocale("es-es");
  EXPECT_EQ(shown(), "En línea");
  EXPECT_EQ(renders, 1);
  spanish.SetLocale("en-us");
  EXPECT_EQ(shown(), "Online");
  EXPECT_EQ(renders, 2);
}

TEST_F(LocalizationProviderTest, TheNearestOneCounts) {
  Localization english("en-us");
  const vuxel::Element inner = LocalizationProvider(english, {{"Greeting", greeting()}});
  const vuxel::Tree tree(LocalizationProvider(spanish, {{"Inner", inner}}), rig.engine().root().ref(), "Tree");
  EXPECT_EQ(shown(), "Online");
  EXPECT_THROW(vuxel::Tree(greeting(), rig.engine().root().ref(), "Bare"), Error);
}

TEST_F(LocalizationProviderTest, AKeyWithoutATextShowsNothingAndWarns) {
  const vuxel::Tree tree(LocalizationProvider(spanish, {{"Greeting", greeting({.key = "No.Such.Key"})}}),
                         rig.engine().root().ref(), "Tree");
  EXPECT_EQ(shown(), "");
  ASSERT_EQ(rig.warnings().size(), 1u);
  EXPECT_NE(rig.warnings()[0].find("\"No.Such.Key\""), std::string::npos);
}

}  // namespace
