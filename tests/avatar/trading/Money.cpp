#include <gmock/gmock.h>

#include <random>

#include "avatar/trading/BuyItem.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/toasts/slices.h"
#include "site/wardrobes.h"
#include "tests/common/Client.h"

namespace avatar {
namespace {

enum class Fate { Usual, NeverSent, AnswerLost, Doubled, Late, Count, Overdue };

// Between the app and the site lies a network that does what networks do.
class Money : public Client {
 protected:
  Money() {
    rig.engine().web().respond([this](const engine::WebRequest& request) { return carry(request); });
    site.world.user().tokka = 100'000;
    signIn();
  }

  void signIn() {
    session.begin(me);
    store.dispatch(actions::SetLocalUserId{me});
    (void)thunks::ApiFetchEconomyCurrency(session);
    rig.advance(1);
  }
  void signOut() {
    endRequestSession(session);
    store.reset({});
  }

  static bool isPurchase(const engine::WebRequest& request) {
    return request.method == "POST" && request.url.find("purchases/products") != std::string::npos;
  }
  std::optional<engine::WebAnswer> carry(const engine::WebRequest& request) {
    const Fate now = fate(request);
    if (now == Fate::NeverSent) return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
    if (now == Fate::Overdue) {  // nobody waits any more when the site gets to it
      engine::after(3, [this, request] { (void)reach(request); });
      return engine::WebAnswer{httpReply(HttpProblem::TimedOut)};
    }
    std::optional<engine::WebAnswer> answer = reach(request);
    if (now == Fate::Doubled) answer = reach(request);
    if (now == Fate::AnswerLost) answer = engine::WebAnswer{httpReply(HttpProblem::TimedOut)};
    if (now == Fate::Late && answer) answer->delay = 6;
    return answer;
  }
  std::optional<engine::WebAnswer> reach(const engine::WebRequest& request) {
    const int before = site.world.user().tokka;
    std::optional<engine::WebAnswer> answer = site.answer(request);
    if (isPurchase(request) && site.world.user().tokka < before) {
      ++paid;
      const Json copy = Json::parse(request.body)["userAssetId"];
      bought.insert(copy.text().value_or(request.url.substr(request.url.rfind('/') + 1)));
    }
    if (request.method == "PATCH") offered.insert(request.url.substr(request.url.rfind('/') + 1) + request.body);
    return answer;
  }

  Shared<CatalogItem> item(const ItemId& id) const { return valueOf(slices::CatalogItems).get(id); }
  Resale resale(const ItemId& id) const {
    const Shared<Resale> known = valueOf(slices::Resales).get(AssetId(id.id));
    return known ? *known : Resale();
  }
  double balance() const { return valueOf(slices::UserTokka).get(me); }
  void open(const ItemId& id) {
    (void)thunks::FetchItemData(session, id);
    rig.advance(1);
  }
  // As the dialog does when its button is tapped; it says whether that began a purchase.
  bool buy(const ItemId& id, const Shared<Offer>& offer) {
    const std::string product = item(id)->productId;
    const bool isNew = thunks::BuyItem.GetFetchingStatus(store.state(), product) != RetrievalStatus::Fetching;
    thunks::BuyItem(session, product, offer, false).andThen([this, isNew, product, offer](const Done&) {
      if (!isNew) return;  // it has joined the one before
      EXPECT_TRUE(bought.contains(offer->userAssetId.empty() ? product : offer->userAssetId)) << "said, not done";
    });
    return isNew;
  }
  std::string toast() const {
    const auto shown = valueOf(slices::CurrentToastMessage);
    return shown ? shown->toastMessage : "";
  }

  std::function<Fate(const engine::WebRequest&)> fate = [](const auto&) { return Fate::Usual; };
  int sent = 0, paid = 0;  // purchases
  std::set<std::string> bought, offered;
  const Connection counted = rig.engine().web().sent.connect(
      [this](const engine::WebRequest& request) { sent += isPurchase(request) ? 1 : 0; });
  const ItemId cap = AssetId("10006"), crown = AssetId("10038"), sock = AssetId("10042"), wings = AssetId("10290");
};

TEST_F(Money, ADoubleTapPaysOnce) {
  open(crown);
  const double before = balance();
  const Shared<Offer> offer = offerOf(store.state(), crown);
  EXPECT_TRUE(buy(crown, offer));
  EXPECT_FALSE(buy(crown, offer));
  rig.advance(3);
  EXPECT_EQ(paid, 1);
  EXPECT_EQ(balance(), before - offer->price);
}

TEST_F(Money, WhatWasBoughtThoughTheAnswerWasLostIsTheBuyers) {
  for (const ItemId& id : {crown, cap}) {
    open(id);
    const Shared<Offer> offer = offerOf(store.state(), id);
    fate = [](const auto& request) { return isPurchase(request) ? Fate::AnswerLost : Fate::Usual; };
    buy(id, offer);
    rig.advance(3);
    EXPECT_EQ(toast(), "Feature.Catalog.Label.Purchased");
    EXPECT_TRUE(item(id)->isOwned);
    EXPECT_EQ(balance(), site.world.user().tokka);
  }
  EXPECT_EQ(sent, 2);
  EXPECT_NE(offerOf(store.state(), crown)->userAssetId, *bought.begin());
}

TEST_F(Money, UntilItIsKnownWhetherItWasBoughtNobodyBuysAgain) {
  open(crown);
  const Shared<Offer> offer = offerOf(store.state(), crown);
  fate = [](const auto& request) { return isPurchase(request) ? Fate::AnswerLost : Fate::NeverSent; };
  buy(crown, offer);
  rig.advance(120);
  EXPECT_FALSE(buy(crown, offer));
  EXPECT_EQ(toast(), "") << "nobody knows yet how it ended";
  fate = [](const auto&) { return Fate::Usual; };
  rig.advance(60);
  EXPECT_EQ(toast(), "Feature.Catalog.Label.Purchased");
  EXPECT_EQ(sent, 1);
}

TEST_F(Money, WhoHasJustGotTokkaCanSpendThem) {
  open(crown);
  const Shared<Offer> offer = offerOf(store.state(), crown);
  const auto ask = [&](double tokka) {
    site.world.user().tokka = static_cast<int>(tokka);
    result(thunks::AskToBuy(session, offer));
    return valueOf(slices::CentralOverlay).type;
  };
  store.dispatch(actions::SetUserTokka{me, 5});
  EXPECT_EQ(ask(offer->price - 1), OverlayType::InsufficentTokkaPrompt);
  EXPECT_EQ(ask(offer->price), OverlayType::PurchaseCatalogItem);
}

TEST_F(Money, WhoHasTooLittleIsAskedAsThingsStandNow) {
  site.world.user().tokka = 5;
  store.dispatch(actions::SetUserTokka{me, 5});
  open(cap);
  const Shared<Offer> dear = offerOf(store.state(), cap);
  const auto ask = [&] {
    store.dispatch(actions::SetCentralOverlay{});
    (void)thunks::AskToBuy(session, dear);
    rig.advance(2.5);
    return valueOf(slices::CentralOverlay);
  };
  const auto isDetails = [](const auto& request) { return request.url.find("/details") != std::string::npos; };
  fate = [&](const auto& request) { return isDetails(request) ? Fate::Late : Fate::Usual; };
  EXPECT_EQ(ask().type, OverlayType::InsufficentTokkaPrompt) << "they don't wait for long";
  EXPECT_TRUE(item(cap)->hasDetails);
  rig.advance(5);
  fate = [](const auto&) { return Fate::Usual; };
  site.world.items.at(cap.id).price = 4;
  const OpenOverlay question = ask();
  ASSERT_EQ(question.type, OverlayType::PurchaseCatalogItem);
  EXPECT_EQ(static_cast<const Offer&>(*question.arguments).price, 4);

  site.world.items.at(cap.id).price = 400;
  auto gone = site.world.items.extract(cap.id);
  EXPECT_FALSE(ask().type) << "nobody gets Tokka for what is gone";
  site.world.items.insert(std::move(gone));
  EXPECT_EQ(ask().type, OverlayType::InsufficentTokkaPrompt);

  site.world.user().items.push_back(cap.id);
  EXPECT_FALSE(ask().type);
  EXPECT_EQ(toast(), "CoreScripts.PurchasePrompt.PurchaseFailed.AlreadyOwn");
}

TEST_F(Money, ASlowSiteIsHeardAsLongAsTheBalanceIsOnItsWay) {
  site.world.user().tokka = 5;
  store.dispatch(actions::SetUserTokka{me, 5});
  open(cap);
  site.world.items.at(cap.id).price = 4;
  fate = [](const auto&) { return Fate::Late; };
  (void)thunks::AskToBuy(session, offerOf(store.state(), cap));
  rig.advance(7);
  EXPECT_EQ(valueOf(slices::CentralOverlay).type, OverlayType::PurchaseCatalogItem);
}

TEST_F(Money, WhatIsBoughtMeanwhileIsNotForSaleAgain) {
  open(cap);
  const Shared<Offer> offer = offerOf(store.state(), cap);
  store.dispatch(actions::SetUserTokka{me, 5});
  const auto isDetails = [](const auto& request) { return request.url.find("/details") != std::string::npos; };
  fate = [&](const auto& request) { return isDetails(request) ? Fate::Late : Fate::Usual; };
  (void)thunks::AskToBuy(session, offer);
  rig.advance(3);
  EXPECT_EQ(valueOf(slices::CentralOverlay).type, OverlayType::PurchaseCatalogItem);
  fate = [](const auto&) { return Fate::Usual; };
  buy(cap, offer);
  rig.advance(10);
  EXPECT_TRUE(item(cap)->isOwned);
}

TEST_F(Money, ALateAnswerDoesNotReplaceTheNextQuestion) {
  open(sock);
  result(thunks::FetchAssetResellers(session, AssetId(sock.id), thunks::SellersPage::Next));
  const std::vector<AssetCopy> sellers = resale(sock).sellers;
  const Shared<Offer> cheap = offerOf(sock, sellers.front()), dear = offerOf(sock, sellers.back());
  ASSERT_LT(cheap->price, dear->price);
  store.dispatch(actions::SetUserTokka{me, cheap->price});
  (void)thunks::AskToBuy(session, dear);
  (void)thunks::AskToBuy(session, cheap);
  rig.advance(3);
  EXPECT_EQ(valueOf(slices::CentralOverlay).arguments, cheap);
}

TEST_F(Money, ABusySiteMayStillDoWhatItWasAskedFor) {
  fate = [](const auto& request) { return request.method == "GET" ? Fate::Usual : Fate::Overdue; };
  open(crown);
  buy(crown, offerOf(store.state(), crown));
  rig.advance(2);
  EXPECT_FALSE(buy(crown, offerOf(store.state(), crown))) << "another copy, which would be paid as well";
  rig.advance(8);
  EXPECT_EQ(toast(), "Feature.Catalog.Label.Purchased");

  const AssetId asset(sock.id);
  result(thunks::FetchSellPageData(session, asset));
  const std::string copy = resale(sock).own.front().userAssetId;
  (void)thunks::ChangeSale(session, copy, asset, 500);
  rig.advance(10);
  EXPECT_EQ(toast(), "Feature.Catalog.Label.SellSuccess");
  EXPECT_EQ(resale(sock).own.back().price, 500);
}

TEST_F(Money, APriceThatNoNumberHoldsIsNotSent) {
  open(cap);
  Offer offer = *offerOf(store.state(), cap);
  offer.price = 9.3e18;
  buy(cap, share(std::move(offer)));
  rig.advance(1);
  EXPECT_EQ(sent, 0);
}

TEST_F(Money, AnotherPriceIsRefusedAndShown) {
  for (const ItemId& id : {cap, crown}) {
    open(id);
    const Shared<Offer> offer = offerOf(store.state(), id);
    int& price =
        offer->userAssetId.empty() ? site.world.items.at(id.id).price : site.world.copies.at(offer->userAssetId).price;
    price = static_cast<int>(offer->price) + 3;
    buy(id, offer);
    rig.advance(2);
    EXPECT_EQ(offerOf(store.state(), id)->price, offer->price + 3);
  }
  EXPECT_EQ(paid, 0);
}

TEST_F(Money, AnOlderAnswerDoesNotUndoASale) {
  const AssetId asset(sock.id);
  result(thunks::FetchSellPageData(session, asset));
  const std::string copy = resale(sock).own.front().userAssetId;
  fate = [](const auto& request) { return request.method == "GET" ? Fate::Late : Fate::Usual; };
  (void)thunks::FetchSellPageData(session, asset);
  rig.advance(1);
  (void)thunks::ChangeSale(session, copy, asset, 500);
  rig.advance(20);
  const std::vector<AssetCopy> own = resale(sock).own;
  EXPECT_EQ(std::ranges::find(own, copy, &AssetCopy::userAssetId)->price, 500);
}

TEST_F(Money, AfterALogOutNothingIsSaidOfThePurchaseBefore) {
  open(crown);
  fate = [](const auto& request) { return isPurchase(request) ? Fate::Late : Fate::Usual; };
  buy(crown, offerOf(store.state(), crown));
  rig.advance(1);
  signOut();
  signIn();
  rig.advance(20);
  EXPECT_EQ(toast(), "");
  EXPECT_EQ(balance(), site.world.user().tokka);
  open(crown);
  EXPECT_TRUE(item(crown)->isOwned);
  EXPECT_EQ(paid, 1);
}

// Somebody taps about while the network does what it likes. What the app says must have happened at the site, and in
// the end it shows what the site has.
class Evening : public Money, public testing::WithParamInterface<int> {
 protected:
  int draw(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }
  const ItemId& anyItem() { return pool[static_cast<std::size_t>(draw(static_cast<int>(pool.size())))]; }

  void step() {
    const ItemId& id = anyItem();
    const AssetId asset(id.id);
    switch (draw(hasOthers ? 9 : 7)) {
      case 0: return (void)thunks::FetchItemData(session, id);
      case 1: return (void)thunks::FetchSellPageData(session, asset);
      case 2:
      case 3: return tapBuy(id);
      case 4:
      case 5: return changeSale(id);
      case 6:
        if (draw(8) > 0) return rig.advance(draw(8));
        signOut();
        return signIn();
      case 7: {  // what somebody else asks for it
        const auto offers = site.world.offers(site.world.items.at(id.id));
        if (!offers.empty()) site.world.copies.at(offers.front()->id).price += draw(3) * 50;
        return;
      }
      case 8: {  // the same account on another device
        const auto ask = [&](const std::string& copy) {
          const std::string address =
              "https://economy.kivora.example/v1/assets/" + id.id + "/resellable-copies/" + copy;
          (void)site.answerAs(me, {.method = "PATCH", .url = address, .body = R"({"price":""})"});
        };
        for (const AssetCopy& copy : resale(id).own) ask(copy.userAssetId);
        return;
      }
    }
  }
  void tapBuy(const ItemId& id) {
    const Shared<CatalogItem> known = item(id);
    const Shared<Offer> offer = offerOf(store.state(), id);
    if (!known || !known->hasDetails || !offer || (known->isOwned && !known->isResellable())) return;
    for (int taps = 1 + draw(2); taps > 0; --taps) confirmed += buy(id, offer) ? 1 : 0;
  }
  void changeSale(const ItemId& id) {
    const std::vector<AssetCopy> own = resale(id).own;
    if (own.empty()) return;
    const AssetCopy& copy = own[static_cast<std::size_t>(draw(static_cast<int>(own.size())))];
    const bool isBusy =
        thunks::ChangeSale.GetFetchingStatus(store.state(), copy.userAssetId) == RetrievalStatus::Fetching;
    if (isBusy) return;  // the dialog's button waits
    const std::optional<double> price = copy.price ? std::nullopt : std::optional(1000.0 + draw(5));
    const std::string said = copy.userAssetId + Json::record({{"price", price ? Json(*price) : Json("")}}).dump();
    thunks::ChangeSale(session, copy.userAssetId, AssetId(id.id), price).andThen([this, said](const Done&) {
      EXPECT_TRUE(offered.contains(said)) << "said, not done: " << said;
    });
  }

  void compare() {
    EXPECT_EQ(balance(), site.world.user().tokka);
    for (const ItemId& id : pool) {
      const Shared<CatalogItem> known = item(id);
      if (known && known->hasDetails) EXPECT_EQ(known->isOwned, site::owns(site.world.user(), id.id)) << id.text();
      for (const AssetCopy& copy : resale(id).own) {
        const site::Copy& real = site.world.copies.at(copy.userAssetId);
        EXPECT_EQ(real.owner, me);
        EXPECT_EQ(copy.price.value_or(0), real.price) << copy.userAssetId;
      }
      for (const AssetCopy& copy : resale(id).sellers) EXPECT_NE(site.world.copies.at(copy.userAssetId).owner, me);
    }
  }

  const bool hasOthers = GetParam() % 2 == 1;
  std::mt19937 random{static_cast<unsigned>(GetParam())};
  const std::vector<ItemId> pool = {cap, crown, sock, wings, AssetId("10007"), AssetId("10242")};
  int confirmed = 0;
};

TEST_P(Evening, WhatIsSaidIsTrueAndNothingIsPaidTwice) {
  fate = [this](const engine::WebRequest&) {
    return draw(2) == 0 ? Fate::Usual : static_cast<Fate>(draw(static_cast<int>(Fate::Count)));
  };
  for (int i = 0; i < 300; ++i) {
    step();
    rig.advance(draw(3));
  }
  fate = [](const auto&) { return Fate::Usual; };
  rig.advance(120);
  EXPECT_GT(confirmed, 5);
  EXPECT_LE(sent, confirmed) << "each confirmation is sent once";
  EXPECT_EQ(paid, static_cast<int>(bought.size())) << "nothing is paid twice";
  if (hasOthers) {  // whoever opens the pages sees what has changed elsewhere
    for (const ItemId& id : pool) (void)thunks::FetchSellPageData(session, AssetId(id.id));
    rig.advance(5);
  }
  compare();
}
INSTANTIATE_TEST_SUITE_P(Seeds, Evening, testing::Range(1, 17));

}  // namespace
}  // namespace avatar
