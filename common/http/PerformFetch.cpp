#include "common/http/PerformFetch.h"

#include "common/http/Networking.h"
#include "engine/Engine.h"
#include "engine/Local.h"

const kelta::Slice<FetchingStatusMap> slices::FetchingStatus{
    "FetchingStatus", {}, [](const FetchingStatusMap& statuses, const actions::UpdateFetchingStatus& action) {
      return action.status ? statuses.set(action.key, *action.status) : statuses.erase(action.key);
    }};

RetrievalStatus PerformFetch::GetStatus(const kelta::State& state, const std::string& fetchStatusKey) {
  return state[slices::FetchingStatus].get(fetchStatusKey);
}

void PerformFetch::ClearOutstandingPromiseStatus() {
  auto& registry = perform_fetch_detail::Registry::ofEngine();
  registry.underWay.clear();
  ++registry.generation;
}

void endRequestSession(kelta::Store& store) {
  HttpCanceller::cancel();
  PerformFetch::ClearOutstandingPromiseStatus();
  const FetchingStatusMap statuses = store.state()[slices::FetchingStatus];
  for (const auto& [key, status] : statuses) store.dispatch(actions::UpdateFetchingStatus{key, std::nullopt});
}

namespace perform_fetch_detail {

Registry& Registry::ofEngine() { return engine::local<Registry>(); }

void begin(kelta::Store& store, const std::string& key, std::any promise) {
  store.dispatch(actions::UpdateFetchingStatus{key, RetrievalStatus::Fetching});
  Registry::ofEngine().underWay.insert_or_assign(key, std::move(promise));
}

void end(kelta::Store& store, const std::string& key, bool isSuccess, unsigned long generation) {
  Registry& registry = Registry::ofEngine();
  if (registry.generation != generation) return;
  store.dispatch(actions::UpdateFetchingStatus{key, isSuccess ? RetrievalStatus::Done : RetrievalStatus::Failed});
  registry.underWay.erase(key);
}

void reportRejection() {
  engine::current().reportError(std::make_exception_ptr(Error("PerformFetch fetchFunctor should never reject")));
}

}  // namespace perform_fetch_detail
