#include "common/http/PerformFetch.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"

namespace {

using Results = FetchResults<int>;

class Fetches : public testing::Test {
 protected:
  RetrievalStatus status(const std::string& key) const { return PerformFetch::GetStatus(store.state(), key); }

  Promise<int> single(const std::string& key) {  // settled by hand
    return PerformFetch::Single<int>(store, key, [this] {
      return Promise<int>::create([this](Resolver<int> resolver) { pending.push_back(std::move(resolver)); });
    });
  }
  Promise<Results> batch(std::vector<std::string> keys, Results results) {  // settles at once
    return PerformFetch::Batch<int, std::string>(
        store, std::move(keys), [](const std::string& key) { return key; },
        [this, results = std::move(results)](std::vector<std::string> items) {
          asked = std::move(items);
          return Promise<Results>::resolve(results);
        });
  }
  static std::string told(const Promise<int>& promise) {
    std::string text = "pending";
    promise.andThen([&](int value) { text = std::to_string(value); });
    promise.catch_([&](const std::exception_ptr& error) { text = messageOf(error); });
    return text;
  }

  Rig rig;
  kelta::Store store;
  std::vector<Resolver<int>> pending;
  std::vector<std::string> asked;
};

TEST_F(Fetches, AFetchUnderWayIsJoined) {
  EXPECT_EQ(status("a"), RetrievalStatus::NotStarted);
  const auto first = single("a"), second = single("a");
  EXPECT_EQ(pending.size(), 1u);
  EXPECT_EQ(status("a"), RetrievalStatus::Fetching);
  pending[0].reject(Failure("no"));
  EXPECT_EQ(told(first), "no");
  EXPECT_EQ(told(second), "no");
  EXPECT_EQ(status("a"), RetrievalStatus::Failed);
  const auto third = single("a");  // a finished one is fetched again
  pending[1].resolve(3);
  EXPECT_EQ(told(third), "3");
  EXPECT_EQ(status("a"), RetrievalStatus::Done);
}

TEST_F(Fetches, ABatchFetchesWhatNobodyElseDoes) {
  const auto one = single("a");
  Results got;
  batch({"a", "b", "c", "b"}, {{"b", Result<int>(2)}, {"d", Result<int>(4)}}).andThen([&](const Results& results) {
    got = results;
  });
  EXPECT_EQ(asked, (std::vector<std::string>{"b", "c", "b"}));
  EXPECT_EQ(status("b"), RetrievalStatus::Fetching);  // until what it joined has come too
  pending[0].resolve(1);
  EXPECT_EQ(got.size(), 3u);
  EXPECT_EQ(got.at("a").unwrap(), 1);
  EXPECT_EQ(got.at("b").unwrap(), 2);
  EXPECT_FALSE(got.at("c").isSuccess());
  EXPECT_EQ(status("c"), RetrievalStatus::Failed);
  const ResultCounts counts = CountResults(got);
  EXPECT_EQ(counts.successCount, 2);
  EXPECT_EQ(counts.totalCount, 3);
}

TEST_F(Fetches, AFetchThatRejectsFailsItsKeysAndIsReported) {
  const auto rejecting = PerformFetch::Batch<int, std::string>(
      store, {"a"}, [](const std::string& key) { return key; },
      [](const std::vector<std::string>&) { return Promise<Results>::reject(Failure("broken")); });
  EXPECT_TRUE(rejecting.isSettled());
  EXPECT_EQ(status("a"), RetrievalStatus::Failed);
  EXPECT_EQ(rig.scriptErrors(), std::vector<std::string>{"PerformFetch fetchFunctor should never reject"});
  EXPECT_TRUE(batch({}, {}).isSettled());
}

struct Page : TaskOwner {
  Promise<int> load(Promise<int> reply) { co_return co_await reply; }
};

TEST_F(Fetches, OneThatEndsWithItsPageHasFailedForAllWhoJoined) {
  std::optional<Resolver<int>> reply;
  const auto fromWeb = Promise<int>::create([&](Resolver<int> resolver) { reply = std::move(resolver); });
  auto page = std::make_unique<Page>();
  (void)PerformFetch::Single<int>(store, "a", [&] { return page->load(fromWeb); });
  const auto joined = single("a");
  page.reset();
  EXPECT_EQ(told(joined), "The fetch brought no result");
  EXPECT_EQ(status("a"), RetrievalStatus::Failed);
  (void)single("a");
  EXPECT_EQ(pending.size(), 1u);
}

TEST_F(Fetches, TheyEndQuietlyWithTheirStore) {
  auto other = std::make_unique<kelta::Store>(std::vector<const kelta::AnySlice*>{&slices::FetchingStatus});
  const auto fetch = [&](const std::string& key) {
    return PerformFetch::Single<int>(*other, key, [this] {
      return Promise<int>::create([this](Resolver<int> resolver) { pending.push_back(std::move(resolver)); });
    });
  };
  const auto first = fetch("a"), joined = fetch("a");
  other.reset();
  pending[0].resolve(1);
  EXPECT_EQ(told(joined), "pending");
  (void)single("a");  // the next program's
  EXPECT_EQ(pending.size(), 2u);
}

TEST_F(Fetches, AfterLogOutEveryFetchBeginsAnew) {
  const auto old = single("a"), lost = single("b");
  endRequestSession(store);
  pending.pop_back();  // a reply of the old session is dropped
  EXPECT_EQ(told(lost), "pending");
  EXPECT_EQ(status("a"), RetrievalStatus::NotStarted);
  const auto fresh = single("a");
  ASSERT_EQ(pending.size(), 2u);
  pending[0].resolve(1);  // the old one's end touches nothing
  EXPECT_EQ(status("a"), RetrievalStatus::Fetching);
  pending[1].resolve(2);
  EXPECT_EQ(told(fresh), "2");
  EXPECT_EQ(status("a"), RetrievalStatus::Done);
}

}  // namespace
