/*
 * Breaks shaped text into lines, shortens them to what a box can hold and puts the clusters of a
 * line into the order in which they are seen. Widths are in ems, and a line is a range of cluster
 * indices, not of bytes. `linesOf` yields at least one line, even for an empty text; `cutLines`
 * relies on that and rewrites the last line it keeps.
 */
#include "engine/text/Lines.h"

#include <algorithm>
#include <optional>

#include "engine/text/Boundaries.h"
#include "engine/text/Directions.h"

namespace engine {

namespace {

class Wrapping {
 public:
  Wrapping(std::string_view text, const ShapedText& shaped, double room, bool isMasked)
      : _text(text), _clusters(shaped.clusters), _room(room), _isMasked(isMasked) {}

  std::vector<Line> run() {
    std::size_t begin = 0;
    for (std::size_t i = 0; i < _clusters.size(); ++i) {
      if (!_clusters[i].isBreak) continue;
      // The line break itself belongs to no line. A text that ends with one gets an empty last
      // line from the call after the loop.
      addParagraph(begin, i);
      begin = i + 1;
    }
    addParagraph(begin, _clusters.size());
    return std::move(_lines);
  }

 private:
  void addParagraph(std::size_t begin, std::size_t end) {
    while (true) {
      double width = 0;
      std::size_t next = begin;
      for (; next < end; ++next) {  // blanks at the end of a line may hang over
        const Cluster& cluster = _clusters[next];
        // The first cluster is taken however wide it is, so each round uses up at least one and
        // the loop ends.
        if (_room > 0 && next > begin && !cluster.isBlank && width + cluster.width > _room + ROUNDING) break;
        width += cluster.width;
      }
      if (next == end) {
        // Blanks at the end of a paragraph count only as far as there is room: with a room of 5,
        // letters of 4.5 and blanks up to 5.3 give 5.
        _lines.push_back({begin, end, _room > 0 ? std::max(solidWidth(begin, end), std::min(width, _room)) : width});
        return;
      }
      const std::size_t full = next;
      while (next > begin && !mayBegin(next)) --next;
      const bool isInWord = next == begin;  // that is too wide by itself
      if (isInWord) next = full;
      _lines.push_back({begin, next, solidWidth(begin, next), isInWord && !_isMasked});
      begin = next;
    }
  }

  double solidWidth(std::size_t begin, std::size_t end) const {  // without the blanks at its end
    while (end > begin && _clusters[end - 1].isBlank) --end;
    double width = 0;
    for (; begin < end; ++begin) width += _clusters[begin].width;
    return width;
  }

  bool mayBegin(std::size_t cluster) {
    if (_isMasked) return false;
    if (!_breaks) _breaks = lineBreaks(_text);
    const auto may = [this](std::size_t at) { return std::ranges::binary_search(*_breaks, _clusters[at].begin); };
    // Where lines break between any two signs, the last one takes its neighbour along, with or without a full stop.
    const auto isEnd = [this](std::size_t at) { return at == _clusters.size() || _clusters[at].isBreak; };
    // With breaks allowed everywhere and room for two of three signs, the third is refused as a
    // beginning, so the lines hold one sign and two, not two and one.
    const bool isLast = isEnd(cluster + 1) || (isEnd(cluster + 2) && !may(cluster + 1));
    return may(cluster) && !(isLast && may(cluster - 1));
  }

  std::string_view _text;
  const std::vector<Cluster>& _clusters;
  double _room;
  bool _isMasked;
  std::optional<std::vector<std::size_t>> _breaks;
  std::vector<Line> _lines;
};

}  // namespace

std::vector<Line> linesOf(std::string_view text, const ShapedText& shaped, double room, bool isMasked) {
  return Wrapping(text, shaped, room, isMasked).run();
}

bool cutLines(std::vector<Line>& lines, const ShapedText& shaped, std::size_t count, double room, double sign) {
  const auto isTooWide = [&](const Line& line) { return room > 0 && line.width > room + ROUNDING; };
  const auto wide = static_cast<std::size_t>(std::ranges::find_if(lines, isTooWide) - lines.begin());
  if (lines.size() <= count && wide == lines.size()) return false;
  // A line that is too wide ends the text as well: of five lines with the third too wide, a
  // `count` of 4 leaves three. `count` must be at least 1, because a last line is needed below.
  lines.resize(std::min(count, wide + 1));

  // What would have stood in the next line may fill up this one.
  Line& last = lines.back();
  const std::vector<Cluster>& clusters = shaped.clusters;
  std::size_t end = last.begin;
  double width = 0;
  last.end = last.begin;
  last.width = 0;
  for (; end < clusters.size() && !clusters[end].isBreak; ++end) {
    width += clusters[end].width;
    if (room > 0 && width + sign > room + ROUNDING) break;
    // Blanks move the end only once something visible follows, so the sign stands right behind the
    // last letter.
    if (!clusters[end].isBlank) last.end = end + 1, last.width = width;
  }
  return true;
}

std::vector<std::size_t> shownOrder(const ShapedText& shaped, const Line& line) {
  double width = 0;
  for (std::size_t i = line.begin; i < line.end; ++i) width += shaped.clusters[i].width;
  std::size_t end = line.end;
  // Hanging blanks stay out of the reordering; in a right-to-left line they would otherwise come
  // first and push the letters aside.
  while (width > line.width + ROUNDING && end > line.begin && shaped.clusters[end - 1].isBlank) {
    width -= shaped.clusters[--end].width;
  }
  std::vector<std::uint8_t> levels;
  for (std::size_t i = line.begin; i < end; ++i) levels.push_back(shaped.clusters[i].level);
  std::vector<std::size_t> order = visualOrder(levels);
  for (std::size_t& cluster : order) cluster += line.begin;
  for (; end < line.end; ++end) order.push_back(end);
  return order;
}

}  // namespace engine
