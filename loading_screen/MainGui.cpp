#include "loading_screen/MainGui.h"

#include <algorithm>

#include "base/Text.h"
#include "base/Utf8.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/host/Game.h"
#include "loading_screen/Images.h"
#include "loading_screen/InfoProvider.h"

namespace loading_screen {

namespace {

using enum Kind;

constexpr int VALID_TEXT_SIZES[] = {12, 14, 18, 24, 36, 48};
constexpr Vector2 THUMBNAIL_SIZE = {420, 230};

constexpr Color BACKGROUND = rgb(45, 47, 50);
constexpr Color BAR = rgb(28, 29, 31);
constexpr Color TEXT = rgb(242, 243, 245);
constexpr Color QUIET_TEXT = rgb(178, 182, 186);
constexpr Color ERROR_BANNER = rgb(200, 45, 40);
const FontFace BOLD = {.weight = FontWeight::Bold};

// One quarter of the counter strip.
ObjectRef counter(int quarter, const std::string& name, const ObjectRef& value) {
  const Attributes line = {Size = {WHOLE, HALF}, Font = BOLD, FitText = true, MaxTextSize = 14};
  return create(Frame, {Name = name, Size = {0.25 * WHOLE, WHOLE}, Position = {0.25 * quarter * WHOLE, 0}},
                {create(TextLabel, {Name = name + "Label", line, Text = name, TextColor = QUIET_TEXT}),
                 create(TextLabel, {Name = name + "Value", Ref = value, line, Position = {0, HALF}, Text = "0",
                                    TextColor = TEXT})});
}

// Chinese, Japanese and Korean letters fill their square, and so do the accents of Thai and Vietnamese, where others
// leave room above and below.
bool hasTallLetters(std::string_view text) {
  constexpr char32_t THAI = 0x0E00, PUNCTUATION = 0x2000, EAST_ASIAN = 0x2E80;
  for (std::size_t at = 0; at < text.size();) {
    const CodePoint letter = decodeUtf8(text, at);
    if (letter.value >= EAST_ASIAN || (letter.value >= THAI && letter.value < PUNCTUATION)) return true;
    at += letter.size;
  }
  return false;
}

}  // namespace

MainGui::MainGui(const InfoProvider& info) : _info(info), _currScreenGui(GenerateMain()) {
  _currScreenGui->setParent(&engine::current().root());
  _currScreenGui->set({changed(SizeOnScreen) = [this] { RecalculateSizes(); }});
  RecalculateSizes();
}

MainGui::~MainGui() { _currScreenGui->destroy(); }

ObjectRef MainGui::GenerateMain() const {
  constexpr int TOPMOST = 1000;  // also above what the game shows already
  const Attributes line = {TextColor = TEXT, FitText = true, MinTextSize = VALID_TEXT_SIZES[0], TextEllipsis = true,
                           TextXAlignment = Align::End};
  const Attributes name = {line, Font = BOLD};

  const ObjectRef background =
      create(ImageLabel, {Name = "BackgroundThumbnail", Ref = _backgroundThumbnail, Size = 1.5 * WHOLE,
                          Position = {-0.5 * WHOLE, 0}, Image = GAME_BACKGROUND});
  const ObjectRef vignette =
      create(ImageLabel, {Name = "BackgroundThumbnailVignette", Size = WHOLE, Image = BACKGROUND_THUMBNAIL_VIGNETTE});

  const ObjectRef topBar = create(
      Frame, {Name = "TopBar", Size = {1000, 220}, Position = {-220, -205}, Rotation = -10, BackgroundColor = BAR},
      {create(ImageLabel,
              {Name = "KivoraLogo", Size = 128, Position = {197, 139}, Rotation = 2, Image = KIVORA_LOGO_256},
              {create(TextLabel, {Name = "PoweredBy", Size = {80, 18}, Position = {16, 33}, Text = "Powered By",
                                  TextSize = 18, TextColor = TEXT, TextXAlignment = Align::Start})})});

  const ObjectRef thumbnail = create(
      Frame, {Name = "ThumbnailContainer", Ref = _thumbnailContainer, BackgroundColor = BAR, At = {HALF, HALF - 20}},
      {create(ImageLabel, {Name = "Thumbnail", Ref = _thumbnail, Size = WHOLE}),
       create(Frame,
              {Name = "LoadingInfoContainer", Ref = _loadingInfoContainer, BackgroundColor = BAR,
               Size = {WHOLE - 40, 40}, Position = {20, WHOLE}},
              {counter(0, "Instances", _instancesValue), counter(1, "Bricks", _bricksValue),
               counter(2, "Connectors", _connectorsValue), counter(3, "Voxels", _voxelsValue)})});

  const ObjectRef bottom = create(
      Frame, {Name = "BottomBar", Ref = _bottomBar},
      {create(Frame, {Name = "BottomBarActual", Ref = _bottomBarActual, Size = WHOLE, BackgroundColor = BAR},
              {create(Frame, {Name = "SlantedEnd", Size = WHOLE, SizeFrom = Side::Height, Rotation = -10,
                              Position = {WHOLE, 0}, AnchorPoint = {0.906, -0.079}, BackgroundColor = BAR}),
               create(Frame, {Name = "TextContainer", Ref = _textContainer},
                      {create(TextLabel, {Name = "OnYourWay", Ref = _onYourWay, line, Text = "You're on your way to"}),
                       create(TextLabel, {Name = "GameName", Ref = _gameName, name}),
                       create(TextLabel, {Name = "CreatorNamePrefix", Ref = _creatorNamePrefix, line, Text = "By"}),
                       create(TextLabel, {Name = "CreatorName", Ref = _creatorName, name})})})});

  const ObjectRef error = create(
      Frame, {Name = "ErrorFrame", Ref = _errorFrame, At = {HALF, 0}, BackgroundColor = ERROR_BANNER, Visible = false},
      {create(TextLabel, {Name = "ErrorText", Ref = _errorText, Size = WHOLE - 10, At = {HALF, 5},
                          TextColor = Color{1, 1, 1}, TextWrap = true, FitText = true,
                          MinTextSize = VALID_TEXT_SIZES[0], MaxTextSize = 18, TextEllipsis = true})});

  const ObjectRef closeButton = create(ImageButton, {Name = "CloseButton", Ref = _closeButton, Size = 22,
                                                     Position = {WHOLE - 27, 5}, Image = CLOSE_BUTTON});

  return create(
      ScreenLayer, {Name = "KivoraLoadingGui", DisplayOrder = TOPMOST},
      {create(Frame, {Name = "MainBackgroundContainer", Size = WHOLE, BackgroundColor = BACKGROUND, Active = true},
              {background, vignette, topBar, thumbnail, bottom, error, closeButton})});
}

void MainGui::showGameInfo() {
  _thumbnail->set(Image = _info.thumbnail());
  if (_info.GetGameName().empty() || _info.GetCreatorName().empty()) return;
  _gameName->set(Text = _info.GetGameName());
  _creatorName->set(Text = _info.GetCreatorName());
  RecalculateTextSize();
}

void MainGui::showCounts(const engine::Game& game) {
  _closeButton->set(Command = "Exit");
  _instancesValue->set(Text = numberText(game.instances.get()));
  _bricksValue->set(Text = numberText(game.bricks.get()));
  _connectorsValue->set(Text = numberText(game.connectors.get()));
  const double voxels = game.voxels.get();
  _voxelsValue->set(Text = voxels <= 0 ? "0" : numberText(voxels) + " million");
}

void MainGui::showError(const std::string& message) {
  if (!message.empty()) _errorText->set(Text = message);
  _errorFrame->set(Visible = !message.empty());
}

void MainGui::RecalculateSizes() {
  constexpr double WHOLE_FROM = 630;  // the height of the screen from which on the thumbnail has its full size
  constexpr double MARGIN = 20;       // beside it, on a narrow screen
  constexpr double SMALLEST = 50;
  const Vector2 screen = _currScreenGui->get(SizeOnScreen);
  const double fitting = std::min(screen.y / WHOLE_FROM, (screen.x - 2 * MARGIN) / THUMBNAIL_SIZE.x);
  const Vector2 size = THUMBNAIL_SIZE * std::clamp(fitting, SMALLEST / THUMBNAIL_SIZE.y, 1.0);
  _thumbnailContainer->set(Size = {size.x, size.y});
  _loadingInfoContainer->set(Visible = screen.y > 500);

  // Half of the screen is too narrow for a message on a phone; there it takes all of it, and its text keeps off the
  // close button.
  constexpr double READABLE = 375;
  constexpr double BUTTON = 32;
  _errorFrame->set(Size = {std::max(screen.x / 2, std::min(screen.x, READABLE)), 80});
  _errorText->set(MaxSize = {screen.x - 2 * BUTTON, 80});
  RecalculateTextSize();
}

void MainGui::RecalculateTextSize() {
  constexpr int SIZES = std::size(VALID_TEXT_SIZES);
  constexpr double LINE = 40.0 / 48;  // from one line to the next, for each pixel of its text
  constexpr double GAP = 5;
  const double height = _currScreenGui->get(SizeOnScreen).y;
  const int entry = static_cast<int>(SIZES * std::min(height / 800, 1.0));
  const int main = VALID_TEXT_SIZES[std::max(entry - 1, 0)];
  const int lead = VALID_TEXT_SIZES[std::max(entry - 2, 0)];

  // Half of the bar is below the screen, and a part of it beside.
  const double unit = main / 48.0;
  const double beside = 130 * unit;
  _bottomBar->set(Size = {WHOLE, 300 * unit}, Position = {0, WHOLE - 150 * unit});
  _bottomBarActual->set(Position = {-beside, 0});
  _textContainer->set(Size = {WHOLE - (beside + 2 * GAP), WHOLE - GAP}, Position = {beside + GAP, GAP});

  // A name too long for the bar is written smaller. The creator's has room for "By", which ends just before it.
  const auto place = [](const ObjectRef& line, double top, double height, double textSize) {
    line->set(Size = {WHOLE, height}, Position = {0, top}, MaxTextSize = static_cast<int>(textSize));
  };
  place(_onYourWay, 0, lead, lead);
  const bool isTall = hasTallLetters(_gameName->get(Text) + _creatorName->get(Text));
  const double name = isTall ? 0.85 * main : main;  // as large to the eye, and off the lines above and below
  const double gameTop = lead * LINE + main - name;
  const double creatorTop = gameTop + main * LINE;
  place(_gameName, gameTop, name, name);
  place(_creatorName, creatorTop, name, _gameName->get(TextExtent).y);
  _creatorName->set(PaddingLeft = Length{0, 1.2 * main + GAP});
  const Vector2 creator = _creatorName->get(TextExtent);
  place(_creatorNamePrefix, creatorTop, name, creator.y);
  _creatorNamePrefix->set(Visible = creator.x > 0, PaddingRight = Length{0, creator.x + GAP});
}

}  // namespace loading_screen
