/*
 * Measures text with the engine and builds fitting, trimming and splitting on top. Widths and
 * heights both come from GetTextBounds, so its margin reaches each of them and Truncate as well.
 * Trimming and space normalising go through the pattern functions, while Split looks for its
 * separator literally.
 */
#include "common/text/Text.h"

#include "common/configuration/Features.h"
#include "common/text/StringUtilities.h"
#include "engine/Object.h"
#include "engine/text/Boundaries.h"
#include "engine/text/TextEngine.h"

namespace {

// Stands in for no limit: a text wider than this would still wrap, and its measured width would
// stop growing.
constexpr double UNLIMITED = 10000;

}  // namespace

namespace TextUtility {

// Only the width of `bounds` has an effect; its height caps nothing. With the flag on, both
// results are 2 larger.
Vector2 GetTextBounds(std::string_view text, const FontFace& font, double fontSize, Vector2 bounds) {
  const double margin = flags::TextMeasureTemporaryPatch() ? 2 : 0;
  return engine::measure(text, font, fontSize, bounds.x) + Vector2{margin, margin};
}

double GetTextWidth(std::string_view text, const FontFace& font, double fontSize) {
  return GetTextBounds(text, font, fontSize, {UNLIMITED, UNLIMITED}).x;
}

double GetTextHeight(std::string_view text, const FontFace& font, double fontSize, double widthCap) {
  return GetTextBounds(text, font, fontSize, {widthCap, UNLIMITED}).y;
}

// Grows the text cluster by cluster and measures it with the marker each time, keeping the last
// that fits. At 10 a character and a width of 60, "abcdefgh" with "..." gives "abc...".
std::string Truncate(std::string_view text, const FontFace& font, double fontSize, double widthInPixels,
                     std::string_view overflowMarker) {
  if (GetTextWidth(text, font, fontSize) <= widthInPixels) return std::string(text);
  std::string fitting;
  for (std::size_t end = 0; end < text.size();) {
    end = engine::nextCluster(text, end);
    std::string candidate = std::string(text.substr(0, end)).append(overflowMarker);
    if (GetTextWidth(candidate, font, fontSize) > widthInPixels) return fitting;
    fitting = std::move(candidate);
  }
  // An empty text that does not fit comes here, having no cluster to try.
  return {};
}

// Overwrites the label's own text, so calling it again after the label has grown does not bring
// the cut part back.
void TruncateTextLabel(Object& textLabel, std::string_view overflowMarker) {
  textLabel.set(Text = Truncate(textLabel.get(Text), textLabel.get(Font), textLabel.get(TextSize),
                                textLabel.get(SizeOnScreen).x, overflowMarker));
}

std::string_view Trim(std::string_view text) { return StringTrim(text); }
std::string_view RightTrim(std::string_view text) { return StringTrim(text, "%s", {.left = false}); }
std::string_view LeftTrim(std::string_view text) { return StringTrim(text, "%s", {.right = false}); }

std::string SpaceNormalize(std::string_view text) {
  std::string out;
  // Without the trim, "a " would split into "a" and an empty piece, and a blank would stay at the
  // end.
  for (const std::string& word : StringSplit(Trim(text))) out.append(out.empty() ? "" : " ").append(word);
  return out;
}

// Neighbouring separators give empty pieces: "a,,b" becomes "a", "" and "b". An empty text gives
// one empty piece.
std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  if (separator.empty()) throw Error("Text.Split called with an empty pattern.");
  std::vector<std::string> pieces;
  while (true) {
    const std::size_t end = text.find(separator);
    pieces.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + separator.size());
  }
}

}  // namespace TextUtility
