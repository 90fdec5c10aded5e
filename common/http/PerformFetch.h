#pragma once

#include <any>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "base/Promise.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/Store.h"

ENUMERATION(RetrievalStatus, NotStarted, Fetching, Done, Failed);

class Session;

namespace actions {
struct UpdateFetchingStatus {
  static constexpr std::string_view type = "UpdateFetchingStatus";
  std::string key;
  std::optional<RetrievalStatus> status;  // nothing forgets the key
};
}  // namespace actions

using FetchingStatusMap = immo::Map<std::string, RetrievalStatus>;
namespace slices {
extern const kelta::Slice<FetchingStatusMap> FetchingStatus;
}

template <class T>
using FetchResults = std::map<std::string, Result<T>>;  // by fetch key

struct ResultCounts {
  int successCount = 0, failureCount = 0, totalCount = 0;
};
template <class K, class T>
ResultCounts CountResults(const std::map<K, Result<T>>& results) {
  ResultCounts counts{.totalCount = static_cast<int>(results.size())};
  for (const auto& [key, result] : results) ++(result.isSuccess() ? counts.successCount : counts.failureCount);
  return counts;
}

// Runs a fetch only when none for its key is under way, joins whoever asks meanwhile to that one, and keeps each key's
// progress in the slice FetchingStatus. A fetch key always names the same kind of result.
namespace PerformFetch {

// NotStarted for an unknown one.
RetrievalStatus GetStatus(const kelta::State& state, const std::string& fetchStatusKey);

// `fetchFunctor(itemsToFetch)` resolves with a result for each key. A key without one has failed, and so have all when
// the fetch ends on its way, as a component's own does when that goes. Never rejects.
template <class T, class Item>
Promise<FetchResults<T>> Batch(kelta::Store& store, std::vector<Item> items,
                               std::function<std::string(const Item&)> keyMapper,
                               std::function<Promise<FetchResults<T>>(std::vector<Item>)> fetchFunctor);

// Settles as `fetchFunctor()` does, or as the fetch under way for the key.
template <class T>
Promise<T> Single(kelta::Store& store, std::string fetchStatusKey, std::function<Promise<T>()> fetchFunctor);

// Forgets the fetches under way: what they still bring changes no status.
void ClearOutstandingPromiseStatus();

}  // namespace PerformFetch

// Log-out: replies on their way are dropped, and every fetch can begin anew.
void endRequestSession(kelta::Store& store);
void endRequestSession(Session& session);  // with all that works for it

namespace perform_fetch_detail {

// The keys that one call fetches, from the moment when they are marked as Fetching.
class Keys {
 public:
  Keys(kelta::Store& store, const std::vector<std::string>& keys, const std::any& promise);
  Keys(const Keys&) = delete;
  Keys& operator=(const Keys&) = delete;
  ~Keys();  // those that have not ended go with the store

  void end(const std::string& key, bool isSuccess);
  bool areForgotten() const;  // by a log-out

 private:
  kelta::Store& _store;
};

const std::any* underWay(const std::string& key);  // a Promise<FetchResults<T>>; null: nobody fetches it
void reportRejection();

template <class T, class Item>
Promise<Done> run(kelta::Store& store, std::vector<Item> items, std::vector<std::string> keys,
                  std::map<std::string, Promise<FetchResults<T>>> joined,
                  std::function<Promise<FetchResults<T>>(std::vector<Item>)> fetchFunctor,
                  Resolver<FetchResults<T>> resolver, Promise<FetchResults<T>> promise) {
  Keys underWay(store, keys, promise);
  FetchResults<T> fetched;
  if (!items.empty()) {
    try {
      fetched = (co_await fetchFunctor(std::move(items)).outcome()).unwrap();
    } catch (const Abandoned&) {
      if (underWay.areForgotten()) co_return Done{};  // nor does anybody wait for it now
    } catch (...) {
      reportRejection();
    }
  }
  FetchResults<T> results;
  for (const auto& [key, fetch] : joined) {
    const FetchResults<T> others = co_await fetch;
    const auto found = others.find(key);
    if (found != others.end()) results.insert(*found);
  }
  for (const std::string& key : keys) {
    const auto found = fetched.find(key);
    const Result<T> result = found == fetched.end()
                                 ? Result<T>(std::make_exception_ptr(Failure("The fetch brought no result")))
                                 : found->second;
    underWay.end(key, result.isSuccess());
    results.emplace(key, result);
  }
  resolver.resolve(std::move(results));
  co_return Done{};
}

}  // namespace perform_fetch_detail

template <class T, class Item>
Promise<FetchResults<T>> PerformFetch::Batch(kelta::Store& store, std::vector<Item> items,
                                             std::function<std::string(const Item&)> keyMapper,
                                             std::function<Promise<FetchResults<T>>(std::vector<Item>)> fetchFunctor) {
  using Fetch = Promise<FetchResults<T>>;
  std::vector<Item> itemsToFetch;
  std::vector<std::string> keys;
  std::map<std::string, Fetch> joined;
  for (Item& item : items) {
    std::string key = keyMapper(item);
    if (key.empty()) throw Error("A fetch needs a key");
    const std::any* const fetch = perform_fetch_detail::underWay(key);
    const bool isFetching = GetStatus(store.state(), key) == RetrievalStatus::Fetching;
    if (isFetching != (fetch != nullptr)) throw Error("The status of the fetch " + key + " is not what it should be");
    if (isFetching) {
      joined.emplace(std::move(key), std::any_cast<Fetch>(*fetch));
    } else {
      itemsToFetch.push_back(std::move(item));
      if (std::find(keys.begin(), keys.end(), key) == keys.end()) keys.push_back(std::move(key));
    }
  }

  std::optional<Resolver<FetchResults<T>>> resolver;
  Fetch result = Fetch::create([&](Resolver<FetchResults<T>> end) { resolver = std::move(end); });
  (void)perform_fetch_detail::run<T, Item>(store, std::move(itemsToFetch), std::move(keys), std::move(joined),
                                           std::move(fetchFunctor), *std::exchange(resolver, std::nullopt), result);
  return result;
}

template <class T>
Promise<T> PerformFetch::Single(kelta::Store& store, std::string fetchStatusKey,
                                std::function<Promise<T>()> fetchFunctor) {
  const std::string key = fetchStatusKey;
  const FetchResults<T> results = co_await Batch<T, std::string>(
      store, {key}, [](const std::string& item) { return item; },
      [fetchFunctor = std::move(fetchFunctor)](const std::vector<std::string>& items) {
        return PromiseUtilities::Batch<std::string, T>({{items.front(), fetchFunctor()}});
      });
  co_return results.at(key).unwrap();
}

// Nearly every fetch stores its result and has none to give: compiled once.
extern template Promise<Done> PerformFetch::Single<Done>(kelta::Store&, std::string, std::function<Promise<Done>()>);
