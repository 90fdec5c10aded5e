#include "chat/discussions/MemberList.h"

#include "base/Sorted.h"
#include "base/Text.h"
#include "chat/discussions/thunks.h"
#include "chat/elements/ListSection.h"
#include "chat/elements/NoResults.h"
#include "chat/elements/PersonEntry.h"
#include "chat/elements/TextInputEntry.h"
#include "chat/elements/TitledScreen.h"
#include "chat/records/display.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "packages/navigation/Navigation.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/loading/RetryButton.h"

namespace chat {

using namespace vuxel;

void MemberList::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::FetchGroupMembers.GetFetchingStatus(store, props.groupId);
  for (const Role& role : store[slices::GroupRoles].get(props.groupId)) {
    const std::vector<UserId> ids = store[slices::RoleMembers].get(role.id);
    std::vector<Shared<User>> members = knownUsers(store, ids);
    const std::size_t strangers = ids.size() - members.size();
    const auto byName = [](const Shared<User>& a, const Shared<User>& b) { return a->name < b->name; };
    if (store[slices::RoleMembers].contains(role.id))
      props.sections.push_back({role, sorted(std::move(members), byName), strangers});
  }
}

Promise<Done> MemberList::fetch() const { return thunks::FetchGroupMembers(service<Session>(), props.groupId); }

Element MemberList::renderMembers() {
  const std::string wanted = lowered(state.searchText);
  constexpr double ROW = 56;
  Children rows;
  for (const auto& [role, members, strangerCount] : props.sections) {
    Children people;
    for (const Shared<User>& user : members) {
      if (lowered(user->name).find(wanted) != std::string::npos)
        people.push_back({user->id, make<PersonEntry>({.user = user})});
    }
    if (strangerCount > 0 && wanted.empty()) {
      people.push_back({"Strangers", TextLabel({textLook(font().Body, theme().TextMuted), Size = {WHOLE, ROW},
                                                BackgroundColor = theme().BackgroundUIDefault,
                                                Text = "+" + std::to_string(strangerCount)})});
    }
    if (people.empty() && !wanted.empty()) continue;
    people.insert(people.begin(), {"Title", ListSection(role.name)});
    rows.push_back({role.id, Column({}, std::move(people))});
  }
  if (props.status == RetrievalStatus::Failed) {  // of some role
    const Element retry =
        make<widgets::RetryButton>({.onRetry = [this] { return fetch(); }, .attributes = {At = HALF}});
    rows.push_back({"Missing", Frame({Size = {WHOLE, ROW}}, {{"Retry", retry}})});
  }
  if (rows.empty()) return NoResults();
  return make<widgets::ScrollingFrameWithExternalScrollBar>({.children = std::move(rows)});
}

Element MemberList::render() {
  constexpr double SEARCH = 52;
  const Element search = make<TextInputEntry>(
      {.icon = "kvrasset://textures/ui/UniChat/icons/ic-search.png",
       .placeholderText = text("Feature.Chat.Label.SearchWord"),
       .fill = theme().BackgroundUIDefault,
       .onChanged = [this](const std::string& typed) { setState(&MemberListState::searchText, typed); }});
  const Element members =
      make<widgets::LoadingStateWrapper>({.dataStatus = props.sections.empty() ? props.status : RetrievalStatus::Done,
                                          .renderOnLoaded = [this] { return renderMembers(); },
                                          .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                          .onRetry = [this] { return fetch(); },
                                          .debugName = "Members"});
  return make<TitledScreen>(
      {.title = text("Feature.Chat.Label.Members"),
       .onBack = [this] { context<navigation::Navigation>().goBack(); },
       .content =
           Frame({Size = WHOLE},
                 {{"Search", Frame({Size = {WHOLE, SEARCH}, Padding = {12, 8}}, {{"Box", search}})},
                  {"Members", Frame({Position = {0, SEARCH}, Size = {WHOLE, WHOLE - SEARCH}}, {{"List", members}})}}),
       .background = theme().BackgroundDefault});
}

}  // namespace chat
