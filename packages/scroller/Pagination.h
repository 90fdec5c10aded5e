#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/Tasks.h"

namespace scroller {

// Fetches a list page by page, forwards and backwards from its first page. The pages themselves go wherever the fetch
// functions put them.
//
//   Pagination<int> pages([] { return fetchFirst(); }, [](int page) { return fetch(page); });
//   run(pages.getNext());  // the first page; after that the one behind the last
//
// A fetch that fails is asked again the next time.
template <class Cursor>
class Pagination {
 public:
  struct Cursors {  // of the pages before and after the one that was fetched
    std::optional<Cursor> previous = {}, next = {};
  };
  Pagination(std::function<Promise<Cursors>()> fetchInit, std::function<Promise<Cursors>(Cursor)> fetchWithCursor)
      : _state(std::make_shared<State>(State{std::move(fetchInit), std::move(fetchWithCursor)})) {}

  // Settle with the fetch; at once when there is no page that way, or while another one is on its way.
  Promise<Done> getNext() { return get(_state, &Cursors::next); }
  Promise<Done> getPrevious() { return get(_state, &Cursors::previous); }
  bool isFetching() const { return !_state->fetching.enter(); }

 private:
  struct State {
    std::function<Promise<Cursors>()> fetchInit;
    std::function<Promise<Cursors>(Cursor)> fetchWithCursor;
    std::optional<Cursors> ends = {};  // of all pages together; none: there is no page yet
    Busy fetching = {};
  };

  static Promise<Done> get(std::shared_ptr<State> state, std::optional<Cursor> Cursors::*way) {
    const auto turn = state->fetching.enter();
    if (!turn || (state->ends && !((*state->ends).*way))) co_return Done{};
    if (!state->ends) {
      state->ends = co_await state->fetchInit();
    } else {
      const Cursors page = co_await state->fetchWithCursor(*((*state->ends).*way));
      (*state->ends).*way = page.*way;
    }
    co_return Done{};
  }

  std::shared_ptr<State> _state;
};

}  // namespace scroller
