#include "app/frame/Pages.h"
#include "app/more/MoreList.h"
#include "app/more/thunks.h"
#include "base/Text.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

namespace {

std::string addressOf(const SponsoredEvent& event) {
  std::vector<std::string> pieces;
  for (const std::string_view piece : split(event.pagePath, "/")) pieces.push_back(encodeUri(piece));
  return Url().WWW_URL + joined(pieces, "/");
}

struct EventsPageProps {  // from the store
  FormFactor formFactor = FormFactor::UNKNOWN;
  std::vector<SponsoredEvent> events = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const EventsPageProps&) const = default;
};

// What the platform celebrates at the moment.
class EventsPage : public Component<EventsPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.formFactor = store[slices::FormFactor];
    props.events = store[slices::SponsoredEvents];
    props.status = thunks::SponsoredEvents.GetFetchingStatus(store);
  }

 private:
  Promise<Done> fetch() { return dispatch(thunks::SponsoredEvents, service<Networking>()); }
  void didMount() override {
    if (props.status == RetrievalStatus::NotStarted) run(fetch());
  }
  void open(const SponsoredEvent& event) {
    if (event.pagePath.empty()) return;
    WebPageArguments arguments;
    arguments.title = event.title;
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GenericWebPage,
                                            .detail = addressOf(event),
                                            .extraProps = share(std::move(arguments))});
  }

  Element render() override {
    return MorePageWithData({.dataStatus = props.status,
                             .renderOnLoaded = [this] { return renderEvents(); },
                             .onRetry = [this] { return fetch(); },
                             .debugName = "EventsPage"});
  }
  Element renderEvents() {
    if (props.events.empty()) {
      return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("CommonUI.Features.Label.MoreEvents"),
                        TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {20, 40}});
    }
    Children buttons;
    for (const SponsoredEvent& event : props.events) {
      const int order = static_cast<int>(buttons.size()) + 1;
      const Element logo =
          ImageLabel({Size = {WHOLE - 40, WHOLE - 20}, At = HALF, Image = event.imageUrl, ScaleType = PictureFit::Fit});
      buttons.push_back({std::to_string(order) + event.name,
                         ImageButton({Size = {WHOLE, 90}, LayoutOrder = order, buttonFill(theme().BackgroundUIDefault),
                                      Activated = [this, event] { open(event); }},
                                     {{"Image", logo}})});
    }
    return Column({Gap = 10, Padding = {props.formFactor == FormFactor::WIDE ? 0.0 : 20.0, 0}}, std::move(buttons));
  }
};

const PageEntry EVENTS(AppPage::Events, [](const PageInfo&) { return make<EventsPage>({}); });

}  // namespace

}  // namespace app
