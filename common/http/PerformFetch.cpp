#include "common/http/PerformFetch.h"

#include "common/http/Networking.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Local.h"

namespace {

struct Fetch {
  const perform_fetch_detail::Keys* by;
  std::any promise;
};
using Registry = std::map<std::string, Fetch>;  // by fetch key, of one engine

}  // namespace

const kelta::Slice<FetchingStatusMap> slices::FetchingStatus{
    "FetchingStatus", {}, [](const FetchingStatusMap& statuses, const actions::UpdateFetchingStatus& action) {
      return action.status ? statuses.set(action.key, *action.status) : statuses.erase(action.key);
    }};

RetrievalStatus PerformFetch::GetStatus(const kelta::State& state, const std::string& fetchStatusKey) {
  return state[slices::FetchingStatus].get(fetchStatusKey);
}

void PerformFetch::ClearOutstandingPromiseStatus() { engine::local<Registry>().clear(); }

void endRequestSession(kelta::Store& store) {
  HttpCanceller::cancel();
  PerformFetch::ClearOutstandingPromiseStatus();
  const FetchingStatusMap statuses = store.state()[slices::FetchingStatus];
  for (const auto& [key, status] : statuses) store.dispatch(actions::UpdateFetchingStatus{key, std::nullopt});
}

void endRequestSession(Session& session) {
  endRequestSession(session.store);  // first: what ends after it was forgotten has not failed
  session.end();
  endRequestSession(session.store);  // nor does the next one get what was asked for again while it ended
}

namespace perform_fetch_detail {

Keys::Keys(kelta::Store& store, const std::vector<std::string>& keys, const std::any& promise) : _store(store) {
  for (const std::string& key : keys) {
    store.dispatch(actions::UpdateFetchingStatus{key, RetrievalStatus::Fetching});
    engine::local<Registry>()[key] = {this, promise};
  }
}

Keys::~Keys() {
  std::erase_if(engine::local<Registry>(), [this](const auto& entry) { return entry.second.by == this; });
}

void Keys::end(const std::string& key, bool isSuccess) {
  Registry& registry = engine::local<Registry>();
  const auto entry = registry.find(key);
  if (entry == registry.end() || entry->second.by != this) return;  // forgotten
  _store.dispatch(actions::UpdateFetchingStatus{key, isSuccess ? RetrievalStatus::Done : RetrievalStatus::Failed});
  registry.erase(entry);
}

bool Keys::areForgotten() const {
  return std::ranges::none_of(engine::local<Registry>(), [this](const auto& entry) { return entry.second.by == this; });
}

const std::any* underWay(const std::string& key) {
  const Registry& registry = engine::local<Registry>();
  const auto entry = registry.find(key);
  return entry == registry.end() ? nullptr : &entry->second.promise;
}

void reportRejection() {
  engine::current().reportError(std::make_exception_ptr(Error("PerformFetch fetchFunctor should never reject")));
}

}  // namespace perform_fetch_detail

template Promise<Done> PerformFetch::Single<Done>(kelta::Store&, std::string, std::function<Promise<Done>()>);
