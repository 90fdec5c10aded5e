#include <algorithm>

#include "app/frame/Pages.h"
#include "app/sign_in/CaptchaPage.h"
#include "app/sign_in/CodeBoxes.h"
#include "app/sign_in/FloodcheckTextAndLink.h"
#include "app/sign_in/thunks.h"
#include "app/sign_up/CountryCodeSelector.h"
#include "app/sign_up/SignUpCharacter.h"
#include "app/sign_up/SignUpLayout.h"
#include "app/sign_up/addresses.h"
#include "base/Text.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/inputs/GenericTextBox.h"

namespace app {

using namespace vuxel;

namespace {

struct SignUpVerificationPageState {
  bool isByEmail = false, isChoosingCountry = false, isSending = false, isSent = false;
  CountryCode country = {.name = "United States", .code = "US", .prefix = "1", .localizedName = "United States"};
  std::string phone = {}, email = {};
  std::string challenge = {}, code = {}, errorKey = {};
  bool operator==(const SignUpVerificationPageState&) const = default;
};
using PageState = SignUpVerificationPageState;

// Proves that a new user has a phone number or an e-mail address: a code goes there and comes back.
class SignUpVerificationPage : public Component<NoState, PageState> {
  bool isValid() const {
    constexpr std::size_t FEWEST_DIGITS = 7;
    return state.isByEmail ? isStringEmail(state.email)
                           : isStringPhone(state.phone) && TrimNumberString(state.phone).size() >= FEWEST_DIGITS;
  }
  std::string destination() const {
    return state.isByEmail ? state.email : "+" + state.country.prefix + " " + state.phone;
  }
  std::string target() const {
    return state.isByEmail ? state.email
                           : TrimNumberString(state.country.prefix) + ", " + TrimNumberString(state.phone) + ", " +
                                 state.country.code;
  }
  void fail(const char* key) {
    setState([&](PageState& now) {
      now.errorKey = key;
      now.isSending = false;
    });
  }

  // Whoever changes the address, or goes back to it, hears no more of what was asked before.
  template <class Change>
  void edit(const Change& change) {
    _requests.drop();
    setState([&](PageState& now) {
      change(now);
      now.isSent = now.isSending = false;
      now.errorKey = "";
    });
  }
  void checkAddress() {
    const bool isEmpty = (state.isByEmail ? state.email : state.phone).empty();
    if (!isEmpty && !isValid())
      fail(state.isByEmail ? "Authentication.SignUp.Response.InvalidEmail"
                           : "Authentication.SignUp.Response.InvalidPhoneNumber");
  }

  // Only who passes a captcha is sent a code.
  void askForCode() {
    if (!isValid() || state.isSending) return;
    setState(&PageState::isSending, true);
    CaptchaArguments arguments;
    arguments.captchaType = "signup";
    arguments.captchaCallback = whileThere(*this, [this](bool success, const std::optional<CaptchaData>&) {
      success ? run(sendCode()) : setState(&PageState::isSending, false);
    });
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::CaptchaNative, .extraProps = share(std::move(arguments))},
             true);
  }
  Promise<Done> sendCode() {
    const Newest::Turn turn = _requests.begin();
    try {
      const auto method = state.isByEmail ? VerificationDeliveryType::Email : VerificationDeliveryType::Sms;
      const std::string challenge = co_await requests::VerifiedSignUpChallenge(service<Networking>(), method, target());
      if (!turn.isCurrent()) co_return Done{};
      setState([&](PageState& now) {
        now.challenge = challenge;
        now.isSent = true;
        now.isSending = false;
        now.code = now.errorKey = "";
      });
    } catch (const RequestFailure& failure) {
      if (!turn.isCurrent()) co_return Done{};
      const auto error = failure.ServiceError();
      const bool isTooMany = error == toNumber<int>(VerificationChallengeError::TooManyAttempts);
      fail(isTooMany         ? "Authentication.SignUp.Label.TooManyAttempts"
           : !error          ? reasonOf(failure)
           : state.isByEmail ? "Authentication.SignUp.Response.InvalidEmail"
                             : "Authentication.SignUp.Response.InvalidPhoneNumber");
    } catch (const JsonError&) {
      if (turn.isCurrent()) fail("Authentication.Login.Response.SomethingWentWrong");
    }
    co_return Done{};
  }

  void enter(const std::string& digits) {
    if (digits == state.code || state.isSending) return;
    setState([&](PageState& now) {
      now.code = digits;
      if (!digits.empty()) now.errorKey = "";
    });
    if (digits.size() == CODE_LENGTH) run(verify());
  }
  Promise<Done> verify() {
    const Newest::Turn turn = _requests.begin();
    setState(&PageState::isSending, true);
    try {
      (void)co_await requests::VerifiedSignUpVoucher(service<Networking>(), state.challenge, state.code);
    } catch (const RequestFailure& failure) {
      if (!turn.isCurrent()) co_return Done{};
      const auto error = failure.ServiceError();
      const bool isTooMany = error == toNumber<int>(VerificationVoucherError::FloodcheckTriggered);
      setState(&PageState::code, "");
      fail(isTooMany ? "Authentication.SignUp.Label.TooManyAttempts"
           : error   ? "Authentication.SignUp.Response.InvalidCode"
                     : reasonOf(failure));
    } catch (const JsonError&) {
      if (turn.isCurrent()) fail("Authentication.Login.Response.SomethingWentWrong");
    }
    co_return Done{};
  }

  Element renderError() const {
    return TextLabel({textLook(font().Footer, theme().Alert), Text = state.errorKey.empty() ? "" : text(state.errorKey),
                      Size = {WHOLE, 16}, TextXAlignment = Align::Start, TextEllipsis = true});
  }

  Element renderAddress() {
    const auto tab = [this](bool isEmail, const char* key) {
      const bool isOn = state.isByEmail == isEmail;
      const auto choose = [=, this] {
        if (!isOn) edit([=](PageState& now) { now.isByEmail = isEmail; });
      };
      return TextButton(
          {textLook(isOn ? font().Header2 : font().Footer, isOn ? theme().TextEmphasis : theme().TextMuted),
           Text = text(key), Size = {HALF, WHOLE}, Activated = choose});
    };
    const char* const placeholder =
        state.isByEmail ? "Authentication.SignUp.Label.EmailAddress" : "Authentication.SignUp.Label.PhoneNumber";
    const double left = state.isByEmail ? 10 : 84;
    const auto type = [this](Object& box) {
      edit([&](PageState& now) { (now.isByEmail ? now.email : now.phone) = box.get(Text); });
    };
    const Element country = TextButton({textLook(font().Body, theme().TextEmphasis),
                                        Text = state.country.code + " +" + state.country.prefix, Size = {80, WHOLE},
                                        Activated = [this] { setState(&PageState::isChoosingCountry, true); }});
    const Element field = widgets::GenericTextBox(
        theme().BackgroundUIContrast,
        {Text = state.isByEmail ? state.email : state.phone, PlaceholderText = text(placeholder),
         Padding = {left, 0, 10, 0}, TextInputType = state.isByEmail ? TextInput::NoSuggestions : TextInput::Number,
         changed(Text) = type, LostFocus = [this] { checkAddress(); }},
        {Size = {WHOLE, 38}}, {{"Country", state.isByEmail ? nothing : country}});
    const Element button = make<widgets::GenericTextButton>({.themeSettings = widgets::SystemPrimaryButtonRetheme(),
                                                             .text = text("Authentication.SignUp.Label.Continue"),
                                                             .isDisabled = !isValid(),
                                                             .isLoading = state.isSending,
                                                             .onActivated = [this] { askForCode(); },
                                                             .attributes = {Size = {WHOLE, 44}}});
    return SignUpPanel(
        {{"Tabs", Row({Size = {WHOLE, 24}}, {{"Phone", tab(false, "Authentication.SignUp.Label.PhoneNumber")},
                                             {"Email", tab(true, "Authentication.SignUp.Label.EmailAddress")}})},
         {"Address", field},
         {"Error", renderError()},
         {"Continue", button}});
  }

  Element renderCode() {
    const auto line = [](const uikivo::TextLook& look, const std::string& words) {
      return TextLabel({textLook(look, theme().TextDefault), Text = words, TextXAlignment = Align::Start,
                        TextEllipsis = true, Size = {WHOLE, 18}});
    };
    const Element words =
        Column({Size = {WHOLE - 44, WHOLE}, VerticalAlignment = Align::Center},
               {{"Asking", line(font().CaptionBody, text("Authentication.SignUp.Label.EnterVerificationCode"))},
                {"Destination", line(font().CaptionHeader, destination())}});
    const Element pencil = ImageButton({Size = 40, At = {WHOLE, HALF}, Activated = [this] { edit([](PageState&) {}); }},
                                       {{"Icon", ImageLabel({Size = 24, At = HALF, Image = "UniApp/icons/actions_edit",
                                                             ImageColor = theme().TextEmphasis})}});
    const Element boxes = make<CodeBoxes>({.characterCount = CODE_LENGTH,
                                           .value = state.code,
                                           .onValueChanged = [this](const std::string& digits) { enter(digits); },
                                           .input = _code,
                                           .attributes = {Size = {WHOLE, 48}}});
    const Element resend =
        make<FloodcheckTextAndLink>({.textLabelText = text("Authentication.SignUp.Label.NoVerificationCode"),
                                     .textButtonText = text("Authentication.SignUp.Label.Resend"),
                                     .isEnabled = !state.isSending,
                                     .onActivated = [this] { askForCode(); }});
    return SignUpPanel({{"Header", Frame({Size = {WHOLE, 40}}, {{"Words", words}, {"Edit", pencil}})},
                        {"Code", boxes},
                        {"Error", renderError()},
                        {"Resend", resend}});
  }

  Element render() override {
    const auto choose = [this](const CountryCode& country) {
      if (country.code != state.country.code) edit([&](PageState& now) { now.country = country; });
      setState(&PageState::isChoosingCountry, false);
    };
    const Element selector =
        make<CountryCodeSelector>({.isVisible = state.isChoosingCountry, .onSelected = choose, .onClose = [this] {
                                     setState(&PageState::isChoosingCountry, false);
                                   }});
    return Fragment(
        {{"Page", make<SignUpLayout>({.titleTextKey = "Authentication.SignUp.Heading.VerificationPage",
                                      .paragraphTextKeys = {"Authentication.SignUp.Description.VerificationPage"},
                                      .widget = state.isSent ? renderCode() : renderAddress(),
                                      .character = make<SignUpSelectedCharacterWithName>({})})},
         {"Countries", selector}});
  }

  static constexpr std::size_t CODE_LENGTH = 6;
  const ObjectRef _code = ObjectRef::slot();
  Newest _requests;
};

const PageEntry SIGN_UP_VERIFICATION_PAGE(AppPage::SignUpVerificationPage, [](const PageInfo&) {
  return InTheme("dark", make<SignUpVerificationPage>({}));
});

}  // namespace

}  // namespace app
