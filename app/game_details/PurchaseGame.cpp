#include "app/game_details/PurchaseGame.h"

#include "app/overlay/CentralOverlay.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/games/actions.h"
#include "common/games/gameThunks.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/overlay/thunks.h"
#include "common/style/AppTheme.h"
#include "common/toasts/thunks.h"
#include "packages/kelta/Store.h"
#include "widgets/alerts/AlertWindow.h"

namespace app {

using namespace vuxel;

namespace {

// "...V2" says the same with the currency's newer sign.
std::string keyWithSign(const std::string& key, const char* newer = "V2") {
  return flags::IsTokkaHexIconEnabled() ? key + newer : key;
}

std::string amount(double tokka, const Localization& language) {
  return NumberLocalization::localize(tokka, language.GetLocale());
}

// Also once the buyer has closed the question and opened it again.
bool isAsked(const kelta::State& state, const GameProductInfo& product) {
  const auto asked = as<PurchaseGameArguments>(state[slices::CentralOverlay].arguments);
  return asked && asked->product.productId == product.productId;
}

// The site may take a moment to know what was just paid for.
void unlock(kelta::Store& store, const UniverseId& universeId) {
  const GamePlayability now = {.universeId = universeId,
                               .isPlayable = true,
                               .playabilityStatus = std::string(toText(PlayabilityStatus::Playable))};
  store.dispatch(actions::SetPlayabilityStatus{{{universeId, now}}});
}

Promise<bool> isUnlocked(const Networking& networking, UniverseId universeId) {
  const auto playability = co_await requests::GamesMultigetPlayabilityStatus(networking, {universeId});
  if (playability.empty()) throw Failure("The site does not say whether the game can be played");
  co_return playability.front().playabilityStatus != toText(PlayabilityStatus::PurchaseRequired);
}

// What was refused may cost something else by now, or nothing. Then the question goes: its button tells.
Promise<Done> renewOffer(Session& session, GameProductInfo asked) {
  co_await thunks::FetchGamePlayabilityAndProductInfo(session, asked.universeId).outcome();
  const kelta::State state = session.state();
  const bool isOffered = state[slices::GamesProductInfo].get(asked.universeId) == asked &&
                         !state[slices::PlayabilityStatus].get(asked.universeId).isPlayable;
  if (!isOffered && isAsked(state, asked)) thunks::CloseCentralOverlay(session.store);
  co_return Done{};
}

// Goes on when the buyer has closed the question: what is paid for must become playable.
Promise<Done> purchase(Session& session, const Localization& language, Shared<PurchaseGameArguments> asked) {
  kelta::Store& store = session.store;
  const GameProductInfo& product = asked->product;
  const PurchaseProduct reply = co_await thunks::PurchaseProduct(
      session, product.productId,
      PurchaseDetail{.expectedPrice = static_cast<int>(product.price), .expectedSellerId = product.sellerId},
      [&session, id = product.universeId] { return isUnlocked(session.networking, id); });
  if (reply.error == PurchaseErrors::NotEnoughTokka) {
    if (!isAsked(store.state(), product)) co_return Done{};  // whoever has left it is asked nothing more
    PurchaseGameTokkaShortfallArguments arguments;
    arguments.gameName = asked->gameName;
    arguments.tokkaShortfall = reply.shortfallPrice;
    arguments.themeName = asked->themeName;
    store.dispatch(actions::SetCentralOverlay{OverlayType::PurchaseGameTokkaShortfall, share(std::move(arguments))});
    co_return Done{};
  }
  if (reply.error && reply.error != PurchaseErrors::AlreadyOwn) {
    thunks::SetPurchaseErrorToast(store, *reply.error);
    co_return co_await renewOffer(session, product);
  }
  unlock(store, product.universeId);
  if (reply.error) {
    thunks::SetPurchaseErrorToast(store, *reply.error);
  } else {
    const TextArguments facts = {{"gameName", asked->gameName}, {"price", amount(product.price, language)}};
    thunks::ShowToast(store, {.toastType = ToastType::PurchaseMessage,
                              .toastMessage = language.Format("Feature.Toast.Heading.PurchaseMessage.Success"),
                              .toastSubMessage = language.Format(
                                  keyWithSign("Feature.Toast.Message.PurchaseMessage.Success", "V3"), facts),
                              .isLocalized = true});
  }
  if (isAsked(store.state(), product)) thunks::CloseCentralOverlay(store);
  co_return Done{};
}

struct PurchaseGamePromptProps {
  Shared<PurchaseGameArguments> asked = {};
  bool isPurchasing = false;  // from the store
  bool operator==(const PurchaseGamePromptProps&) const = default;
};

class PurchaseGamePrompt : public Component<PurchaseGamePromptProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.isPurchasing =
        thunks::PurchaseProduct.GetFetchingStatus(store, props.asked->product.productId) == RetrievalStatus::Fetching;
  }

 private:
  Element render() override {
    const TextArguments facts = {{"gameName", props.asked->gameName},
                                 {"X", amount(props.asked->product.price, localization())}};
    return make<widgets::AlertWindow>(
        {.titleText = text("Feature.GameDetails.Heading.PurchaseGame"),
         .messageText = text(keyWithSign("Feature.GameDetails.Message.PurchaseGame"), facts),
         .confirmButtonText = text("Feature.GameDetails.Action.Unlock"),
         .onConfirm =
             [this] {
               if (!props.isPurchasing) (void)purchase(service<Session>(), service<Localization>(), props.asked);
             },
         .isConfirming = props.isPurchasing,
         .hasCancelButton = true,
         .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); }});
  }
};

struct ShortfallPromptProps {
  Shared<PurchaseGameTokkaShortfallArguments> asked = {};
  bool operator==(const ShortfallPromptProps&) const = default;
};

class PurchaseGameTokkaShortfallPrompt : public Component<ShortfallPromptProps> {
  Element render() override {
    const auto buy = [this] {
      dispatch(thunks::CloseCentralOverlay);
      dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PurchaseTokka});
    };
    const TextArguments facts = {{"gameName", props.asked->gameName},
                                 {"shortfallPrice", amount(props.asked->tokkaShortfall, localization())}};
    return make<widgets::AlertWindow>(
        {.titleText = text("Feature.GameDetails.Heading.PurchaseGame"),
         .messageText = text(keyWithSign("Feature.GameDetails.Message.BuyMoreTokkaToPurchaseGame"), facts),
         .confirmButtonText = text("Feature.GameDetails.Action.BuyTokka"),
         .onConfirm = buy,
         .hasCancelButton = true,
         .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); }});
  }
};

const OverlayEntry PURCHASE(OverlayType::PurchaseGame, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto asked = as<PurchaseGameArguments>(arguments);
  return asked ? InTheme(asked->themeName, make<PurchaseGamePrompt>({.asked = asked})) : nothing;
});
const OverlayEntry SHORTFALL(OverlayType::PurchaseGameTokkaShortfall, Backdrop::Dimmed,
                             [](const Shared<Arguments>& arguments) {
                               const auto asked = as<PurchaseGameTokkaShortfallArguments>(arguments);
                               return asked ? InTheme(asked->themeName,
                                                      make<PurchaseGameTokkaShortfallPrompt>({.asked = asked}))
                                            : nothing;
                             });

}  // namespace

}  // namespace app
