#include "chat/discussions/DiscussionList.h"

#include "chat/discussions/DiscussionSection.h"
#include "chat/discussions/thunks.h"
#include "chat/elements/TitledScreen.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace chat {

using namespace vuxel;

void DiscussionList::mapState(const kelta::State& store, Props& props) {
  props.discussions = store[slices::Discussions];
  const bool isKnown = !store[slices::Channels].empty();
  props.status = isKnown ? RetrievalStatus::Done : thunks::FetchDiscussions.GetFetchingStatus(store);
}

void DiscussionList::didMount() { run(fetch()); }

Promise<Done> DiscussionList::fetch() { return thunks::FetchDiscussions(service<Session>()); }

Element DiscussionList::render() {
  return make<TitledScreen>({.title = text("CommonUI.Features.Label.Discussions"),
                             .onBack = [this] { dispatch(thunks::NavigateBack); },
                             .content = renderContent(),
                             .background = theme().BackgroundDefault});
}

Element DiscussionList::renderContent() {
  const auto list = [this] {
    Children sections;
    for (const Shared<Discussion>& discussion : props.discussions)
      sections.push_back({discussion->id, make<DiscussionSection>({.discussion = discussion})});
    if (sections.empty()) {
      return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.UniDiscussions.NoDiscussions"),
                        Size = {WHOLE, 72}, Padding = {12, 0}, TextWrap = true});
    }
    return make<widgets::ScrollingFrameWithExternalScrollBar>({.children = std::move(sections)});
  };
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                             .renderOnLoaded = list,
                                             .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                             .onRetry = [this] { return fetch(); },
                                             .debugName = "Discussions"});
}

}  // namespace chat
