/*
 * Finds where characters, words and lines of a UTF-8 text end, by ICU's break iterators. Since ICU
 * reads the bytes through a UText, its positions are byte offsets and need no conversion. An
 * iterator is kept per thread and kind, and is pointed at a text by over() before it is stepped.
 * Plain ASCII skips ICU where clusters are asked for.
 */
#include "engine/text/Boundaries.h"

#include <unicode/ubrk.h>
#include <unicode/utext.h>

#include <algorithm>
#include <memory>

#include "base/Error.h"
#include "base/Utf8.h"

namespace engine {

namespace {

// Goes over one text after another; making one costs far more than the text it reads.
class Iterator {
 public:
  // Opened without a text; over() supplies one.
  explicit Iterator(UBreakIteratorType type) {
    UErrorCode status = U_ZERO_ERROR;
    _breaks.reset(ubrk_open(type, "", nullptr, 0, &status));
    if (U_FAILURE(status)) throw Failure("Cannot find the boundaries of texts");
  }

  // The result refers to the text's bytes, so these must outlive its use, and it holds until the
  // next call of over() on this object.
  UBreakIterator* over(std::string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    UText source = UTEXT_INITIALIZER;
    utext_openUTF8(&source, text.data(), static_cast<int64_t>(text.size()), &status);
    ubrk_setUText(_breaks.get(), &source, &status);
    utext_close(&source);  // the iterator has its own view of it
    if (U_FAILURE(status)) throw Failure("Cannot find the boundaries of a text");
    return _breaks.get();
  }

 private:
  struct Close {
    void operator()(UBreakIterator* breaks) const { ubrk_close(breaks); }
  };
  std::unique_ptr<UBreakIterator, Close> _breaks;
};

// Per thread, because an iterator carries its text and position with it.
Iterator& clusters() {
  thread_local Iterator iterator(UBRK_CHARACTER);
  return iterator;
}

// Stepping on from the start leaves out offset 0, so the list has ends alone. An empty text gives
// none.
std::vector<std::size_t> allOf(UBreakIterator* breaks) {
  std::vector<std::size_t> found;
  for (int32_t at = ubrk_next(breaks); at != UBRK_DONE; at = ubrk_next(breaks))
    found.push_back(static_cast<std::size_t>(at));
  return found;
}

// Korean words stand apart as Latin ones do, though lines may break inside them.
bool isInKoreanWord(std::string_view text, std::size_t at) {
  constexpr std::size_t SYLLABLE = 3;  // bytes
  const auto isSyllable = [text](std::size_t from) {
    const char32_t sign = decodeUtf8(text, from).value;
    return sign >= U'가' && sign <= U'힣';
  };
  // The bounds come first: they keep `at - SYLLABLE` from wrapping and spare the break at the
  // text's end.
  return at >= SYLLABLE && at < text.size() && isSyllable(at - SYLLABLE) && isSyllable(at);
}

// Carriage return and line feed are out because together they form one cluster.
bool isPlain(char c) { return static_cast<unsigned char>(c) < 0x80 && c != '\r' && c != '\n'; }

}  // namespace

std::vector<std::size_t> clusterEnds(std::string_view text) {
  if (!std::ranges::all_of(text, isPlain)) return allOf(clusters().over(text));
  std::vector<std::size_t> ends(text.size());
  for (std::size_t i = 0; i < ends.size(); ++i) ends[i] = i + 1;
  return ends;
}

std::vector<std::size_t> lineBreaks(std::string_view text) {
  thread_local Iterator iterator(UBRK_LINE);
  std::vector<std::size_t> breaks = allOf(iterator.over(text));
  std::erase_if(breaks, [text](std::size_t at) { return isInKoreanWord(text, at); });
  return breaks;
}

std::vector<TextPiece> wordsOf(std::string_view text) {
  thread_local Iterator iterator(UBRK_WORD);
  UBreakIterator* const breaks = iterator.over(text);
  std::vector<TextPiece> pieces;
  for (int32_t at = ubrk_next(breaks); at != UBRK_DONE; at = ubrk_next(breaks)) {
    // A piece begins where the last one ended, so they cover the text without gaps: "go home"
    // gives 0-2, 2-3 and 3-7, the middle one not a word.
    const std::size_t begin = pieces.empty() ? 0 : pieces.back().end;
    pieces.push_back({begin, static_cast<std::size_t>(at), ubrk_getRuleStatus(breaks) >= UBRK_WORD_NONE_LIMIT});
  }
  return pieces;
}

std::size_t nextCluster(std::string_view text, std::size_t from) {
  if (from >= text.size()) return text.size();
  // The byte after has to be plain too, as a combining mark may follow: "e" with U+0301 is one
  // cluster of 3 bytes.
  if (isPlain(text[from]) && (from + 1 == text.size() || isPlain(text[from + 1]))) return from + 1;
  const int32_t found = ubrk_following(clusters().over(text), static_cast<int32_t>(from));
  return found == UBRK_DONE ? text.size() : static_cast<std::size_t>(found);
}

std::size_t previousCluster(std::string_view text, std::size_t from) {
  from = std::min(from, text.size());
  if (from == 0) return 0;
  // Marks come after their base, so one byte is enough to look at here.
  if (isPlain(text[from - 1])) return from - 1;
  const int32_t found = ubrk_preceding(clusters().over(text), static_cast<int32_t>(from));
  return found == UBRK_DONE ? 0 : static_cast<std::size_t>(found);
}

}  // namespace engine
