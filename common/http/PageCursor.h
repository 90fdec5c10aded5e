#pragma once

#include <string>
#include <utility>

// Where a list goes on that a service gives page by page. It is at its end when the service names no next page, when it
// names the same one again without anything new, and after so many pages that it can have no end. As a value it fits
// into the store, for lists that a person scrolls; who wants a whole list loops:
//
//   for (PageCursor at; !at.isAtEnd(); at = at.after(nextPageCursor, hasNews)) ...
//
class PageCursor {
 public:
  explicit PageCursor(int most) : _most(most) {}
  PageCursor() = default;

  const std::string& text() const { return _text; }  // asks for the page; "" for the first
  bool isAtEnd() const { return _isAtEnd; }
  bool isCutOff() const { return _pages == _most && !_text.empty(); }  // there would have been more

  [[nodiscard]] PageCursor after(std::string next, bool hasNews) const {
    PageCursor cursor(_most);
    cursor._pages = _pages + 1;
    cursor._isAtEnd = next.empty() || (next == _text && !hasNews) || cursor._pages == _most;
    cursor._text = std::move(next);
    return cursor;
  }
  bool operator==(const PageCursor&) const = default;

 private:
  std::string _text;
  int _most = 1000;
  int _pages = 0;  // that have come
  bool _isAtEnd = false;
};
