#include "common/program/Surroundings.h"

#include <gtest/gtest.h>

#include "common/configuration/PolicyProvider.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "engine/Rig.h"

namespace {

struct CounterProps {
  int friends = 0;  // from the store
  bool operator==(const CounterProps&) const = default;
};

class Counter : public vuxel::Component<CounterProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.friends = store[slices::FriendCount]; }

 private:
  vuxel::Element render() override {
    return vuxel::TextLabel({textLook(font().Body, theme().TextEmphasis), Size = WHOLE,
                             Visible = policy().getSearchBar(),
                             Text = text("Feature.Home.HeadingFriends", {{"friendCount", props.friends}})});
  }
};

TEST(Surroundings, HoldWhatAComponentNeeds) {
  Rig rig;
  Surroundings around(vuxel::make<Counter>({}));
  around.store.dispatch(actions::SetFriendCount{3});
  rig.step();
  EXPECT_TRUE(rig.findText("Friends (3)"));
  const Color dark = rig.find("Page").get(TextColor);
  rig.host().locale.current.set("de-de");
  rig.host().native.theme.set("Light");
  rig.step();
  EXPECT_TRUE(rig.findText("Freunde (3)"));
  EXPECT_NE(rig.find("Page").get(TextColor), dark);
}

}  // namespace
