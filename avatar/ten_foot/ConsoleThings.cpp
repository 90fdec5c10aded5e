#include "avatar/ten_foot/ConsoleThings.h"

#include "avatar/classic/ThingCard.h"
#include "avatar/ten_foot/sounds.h"
#include "avatar/wardrobe/cardPicture.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "packages/gamepad/SelectionList.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace avatar {

using namespace vuxel;

namespace {

Element message(const std::string& words) {
  const Element label = TextLabel({textLook(font().Body, theme().TextEmphasis), Text = words, TextWrap = true,
                                   Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = 32});
  return ImageLabel({Image = "kvrasset://textures/ui/Shell/AvatarEditor/button/btn-category.png",
                     SliceCenter = Rect(8, 8, 9, 9), Position = {10, 10}, Size = {WHOLE - 20, 0}, FitContent = Axis::Y},
                    {{"Words", label}});
}

}  // namespace

void ConsoleThings::mapState(const kelta::State& store, Props& props) { props.things = Things::of(store, props.place); }

void ConsoleThings::didMount() {
  if (props.things.isMissing()) run(fetch());
}

Promise<Done> ConsoleThings::fetch() const { return thunks::FetchThings(service<Session>(), props.place); }

Element ConsoleThings::render() {
  constexpr double LARGER = 3;
  const auto wait = [] {
    return Frame({Size = 1 / LARGER * WHOLE, Scale = LARGER, At = HALF}, {{"Bar", widgets::LoadingBarWithTheme()}});
  };
  const Callback<Element()> failed = [place = props.place] {
    const bool isSaid = categoryAt(PageTable::Classic, place).type == PageType::CurrentlyWearing;  // by MissingFigure
    return isSaid ? nothing : message(text("Feature.Avatar.Message.NoNetworkConnection"));
  };
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.things.status,
                                             .renderOnLoaded = [this] { return renderCards(); },
                                             .renderOnLoading = wait,
                                             .renderOnFailed = failed,
                                             .debugName = "ConsoleEditor"});
}

Element ConsoleThings::renderCards() {
  constexpr double SIDE = 168, GAP = 18, EDGE = 10, AHEAD = 40;
  const std::vector<ItemId>& items = _items.follow(props.place, props.things);
  const std::string& none = categoryAt(PageTable::Classic, props.place).emptyText;
  if (items.empty() && !props.things.hasMore) return message(none.empty() ? "" : text(none));
  const auto card = [this, items](int index) {
    const ItemId item = items[static_cast<std::size_t>(index)];
    const auto toggle = [this, item] {
      play("ButtonPress");
      thunks::ToggleThing(service<Session>(), service<Analytics>().EventStream, props.place, item);
    };
    return Child{
        item.text(),
        make<ThingCard>({.picture = cardPicture(item), .isWorn = props.things.isWorn(item), .onActivated = toggle})};
  };
  return make<gamepad::SelectionList>({.count = static_cast<int>(items.size()),
                                       .item = card,
                                       .cell = {SIDE, SIDE},
                                       .gap = {GAP, GAP},
                                       .padding = {EDGE, EDGE},
                                       .across = 3,
                                       .margins = {AHEAD, 2 * AHEAD},
                                       .loadNext = [this] {
                                         if (props.things.hasMore) run(fetch());
                                       }});
}

}  // namespace avatar
