#include "chat/elements/ConversationThumbnail.h"

#include <algorithm>

#include "common/account/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/slices.h"
#include "widgets/people/FriendIcon.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr std::size_t MOST = 4;

std::vector<UserId> shownOf(const Conversation& conversation, const UserId& localUser) {
  std::vector<UserId> people = conversation.participants;
  const bool isSmallGroup = !conversation.isOneToOne() && people.size() <= MOST;
  if (!isSmallGroup) std::erase(people, localUser);
  people.resize(std::min(people.size(), MOST));
  return people;
}

// The place of one of `count` faces; gaps of 2 part them.
Attributes cellOf(std::size_t count, std::size_t index) {
  const bool isGrid = count == 4, isHalfHigh = isGrid || (count == 3 && index > 0);
  const bool isRight = isGrid ? index % 2 == 1 : index > 0, isLower = isGrid ? index > 1 : index > 1;
  return {Size = {count > 1 ? HALF - 1 : WHOLE, isHalfHigh ? HALF - 1 : WHOLE},
          At = {isRight ? WHOLE : Length(), isLower ? WHOLE : Length()}};
}

}  // namespace

void ConversationThumbnail::mapState(const kelta::State& store, Props& props) {
  for (const UserId& id : shownOf(*props.conversation, store[slices::LocalUserId]))
    props.people.push_back(store[slices::Users].get(id));
}

Element ConversationThumbnail::render() {
  const std::vector<Shared<User>>& people = props.people;
  if (props.conversation->isOneToOne()) {
    return make<widgets::FriendIcon>({.user = people.empty() ? nullptr : people.front(),
                                      .itemSize = SIZE,
                                      .dotSize = 14,
                                      .maskColor = props.maskColor,
                                      .attributes = props.attributes});
  }
  Children cells;
  for (std::size_t i = 0; i < people.size(); ++i) {
    const bool isWhole = people.size() < 3 || (people.size() == 3 && i == 0);
    const Element face = make<widgets::FriendIcon>({.user = people[i],
                                                    .itemSize = isWhole ? SIZE : SIZE / 2,
                                                    .maskColor = Color(Color(), 1),
                                                    .attributes = {At = HALF}});
    cells.push_back({std::to_string(i), Frame({cellOf(people.size(), i), ClipsDescendants = true}, {{"Face", face}})});
  }
  cells.push_back({"Mask", ImageLabel({Size = WHOLE, ImageColor = props.maskColor,
                                       Image = "kvrasset://textures/ui/UniChat/graphic/gr-profile-border-48x48.png"})});
  return Frame({Size = SIZE, BackgroundColor = theme().Divider, props.attributes}, std::move(cells));
}

}  // namespace chat
