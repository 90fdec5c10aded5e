/*
 * Builds a home page from plain objects, without the app, and answers the requests for its
 * pictures. The constructor makes tiles out of text() and picture(), puts them into rows that
 * scroll sideways, and stacks rows and headings in one list that scrolls down. pictures() gives a
 * Rig the responder that serves image files for the tiles' addresses.
 */
#include "bench/HomePage.h"

#include <cmath>

#include "site/Pictures.h"
#include "site/Site.h"

namespace {

using enum Kind;

constexpr double TILE = 150;
constexpr double FACE = 84;

const Color GROUND = rgb(25, 27, 29);

ObjectRef text(const std::string& shown, double size, Rect place, const Attributes& more = {}) {
  return create(TextLabel, {Position = Length2(0, place.min.x, 0, place.min.y),
                            Size = Length2(0, place.size().x, 0, place.size().y), Text = shown, TextSize = size,
                            TextColor = rgb(255, 255, 255), TextXAlignment = Align::Start,
                            TextYAlignment = Align::Start, TextWrap = true, TextEllipsis = true, more});
}

ObjectRef picture(const std::string& address, Rect place, const Attributes& more = {}) {
  return create(ImageLabel, {Position = Length2(0, place.min.x, 0, place.min.y),
                             Size = Length2(0, place.size().x, 0, place.size().y), Image = address, more});
}

ObjectRef friendTile(int number) {
  const std::string id = std::to_string(number);
  return create(ImageButton, {Size = Length2(0, FACE, 0, 120)},
                {picture("https://pictures.example/friend/" + id, {0, 0, FACE, FACE},
                         {BackgroundTransparency = 0, BackgroundColor = rgb(57, 59, 61)}),
                 picture("UniApp/graphic/profilemask", {0, 0, FACE, FACE}, {ImageColor = GROUND}),
                 picture("UniApp/graphic/gr-indicator-online", {64, 64, 80, 80}),
                 text("Friend " + id, 14, {0, 92, FACE, 110}, {TextXAlignment = Align::Center})});
}

ObjectRef gameTile(int sort, int number) {
  // Unique while a sort has no more than 100 games: sort 11 with game 39 gives "1139".
  const std::string id = std::to_string(sort * 100 + number);
  return create(ImageButton, {Size = Length2(0, TILE, 0, 240)},
                {picture("https://pictures.example/game/" + id, {0, 0, TILE, TILE}),
                 text("The great adventure of number " + id, 16, {0, 160, TILE, 200}),
                 picture("UniApp/icons/common/tokka_small", {0, 212, 16, 228}),
                 text(std::to_string(50 + number) + "%", 12, {20, 213, 70, 230}),
                 picture("UniApp/icons/chat", {76, 212, 92, 228}),
                 text(std::to_string(7 * number) + "K", 12, {96, 213, TILE, 230})});
}

// The height is fixed and the canvas grows with the tiles. The 200 friends take 200 * 84 + 199 *
// 12 = 19,188 units, far more than a screen shows at once.
ObjectRef row(double height, std::vector<ObjectRef> tiles) {
  return create(ScrollingFrame,
                {Size = Length2(1, 0, 0, height), Layout = Arrange::List, FillDirection = Axis::X, Gap = Length{0, 12},
                 FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0, PaddingLeft = Length{0, 15}},
                tiles);
}

}  // namespace

// Makes 200 friend tiles of five objects and 480 game tiles of seven, 4360 objects before rows and
// headings.
HomePage::HomePage(double width) {
  std::vector<ObjectRef> tiles;
  for (int i = 0; i < FRIENDS; ++i) tiles.push_back(friendTile(i));
  std::vector<ObjectRef> rows = {text("Home", 24, {0, 0, width, 40}), row(120, std::move(tiles))};
  for (int sort = 0; sort < SORTS; ++sort) {
    // The vector was moved from in the round before, so it is set to empty before it is filled
    // again.
    tiles = {};
    for (int i = 0; i < GAMES; ++i) tiles.push_back(gameTile(sort, i));
    rows.push_back(text("Sort " + std::to_string(sort), 20, {0, 0, width, 34}));
    rows.push_back(row(250, std::move(tiles)));
  }
  list = create(ScrollingFrame,
                {Size = Length2(1, 0, 1, 0), Layout = Arrange::List, FitCanvas = Axis::Y, ScrollAxis = Axis::Y}, rows);
  page = create(Frame, {BorderSizePixel = 0, BackgroundColor = GROUND, Size = Length2(1, 0, 1, 0)}, {list});
}

engine::WebResponder pictures() {
  std::vector<std::string> files;
  // The temporary Site lives until the loop ends, because the range is a part of it. Only the file
  // strings are kept.
  for (const auto& [id, game] : site::Site().world.games) files.push_back(site::gamePicture(game, 0, {150, 150}));
  return [files = std::move(files)](const engine::WebRequest& request) {
    // The hash picks the same file whenever an address is asked for again in a run. The list must
    // not be empty, as its size is the divisor.
    const std::string& file = files[std::hash<std::string>()(request.url) % files.size()];
    return engine::WebAnswer{httpReply(200, file, {{"Content-Type", "image/png"}})};
  };
}
