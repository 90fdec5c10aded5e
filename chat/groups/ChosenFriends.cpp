#include "chat/groups/ChosenFriends.h"

#include <string>

#include "common/style/AppStyleProvider.h"
#include "widgets/people/FriendIcon.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double FACE = 48, STEP = 64, HEIGHT = 83, MARGIN = 10, LEFT = (STEP - FACE) / 2;

Element place(const Shared<User>& user, const ChosenFriendsProps& props) {
  if (!user) {
    return Frame(
        {Size = {STEP, HEIGHT}},
        {{"Ring", ImageLabel({Size = FACE, Position = {LEFT, MARGIN},
                              Image = "kvrasset://textures/ui/UniChat/graphic/gr-profile-border-48x48-dotted.png"})}});
  }
  const Element face = make<widgets::FriendIcon>({.user = user,
                                                  .itemSize = FACE,
                                                  .maskColor = theme().BackgroundUIDefault,
                                                  .attributes = {Position = {LEFT, MARGIN}}});
  const Element cross = ImageLabel({Size = 16, Position = {LEFT + FACE - 14, MARGIN - 2},
                                    Image = "kvrasset://textures/ui/UniChat/icons/ic-remove.png"});
  const Element name = TextLabel({fittingLook(font().Footer, theme().TextEmphasis), Text = user->name,
                                  Size = {STEP - 2, 16}, Position = {1, MARGIN + FACE + 2}});
  return ImageButton({Size = {STEP, HEIGHT}, Activated = [remove = props.onActivated, id = user->id] { remove(id); }},
                     {{"Face", face}, {"Remove", cross}, {"Name", name}});
}

}  // namespace

Element ChosenFriends(const ChosenFriendsProps& props) {
  constexpr double COUNT = 60;
  Children places;
  for (std::size_t i = 0; i < props.maxCount; ++i) {
    const Shared<User> user = i < props.friends.size() ? props.friends[i] : nullptr;
    places.push_back({user ? std::string(user->id) : "Free" + std::to_string(i), place(user, props)});
  }
  const std::string count = std::to_string(props.friends.size()) + "/" + std::to_string(props.maxCount);
  const Element counter = Column(
      {Size = {COUNT, FACE}, Position = {0, MARGIN}, FitContent = Axis::None, Gap = 4,
       HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
      {{"Icon", ImageLabel({Size = 24, Image = "kvrasset://textures/ui/UniChat/icons/ic-group.png",
                            ImageColor = theme().IconDefault})},
       {"Count", TextLabel({textLook(font().CaptionBody, theme().TextDefault), Text = count, Size = {WHOLE, 16}})}});
  const Element strip =
      ScrollingFrame({Position = {COUNT, 0}, Size = {WHOLE - COUNT, WHOLE}, Layout = Arrange::List,
                      FillDirection = Axis::X, FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0},
                     std::move(places));
  const Element line = Frame({Size = {WHOLE, 1}, At = {0, WHOLE}, BackgroundColor = theme().Divider});
  return Frame({Size = {WHOLE, HEIGHT}, BackgroundColor = theme().BackgroundUIDefault},
               {{"Counter", counter}, {"Places", strip}, {"Divider", line}});
}

}  // namespace chat
