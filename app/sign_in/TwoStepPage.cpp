#include "app/frame/Pages.h"
#include "app/reports/counters.h"
#include "app/sign_in/CodeBoxes.h"
#include "app/sign_in/FloodcheckTextAndLink.h"
#include "app/sign_in/LogoWithContentsLayout.h"
#include "app/sign_in/thunks.h"
#include "common/account/EventStreamConstants.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/inputs/CheckBox.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

constexpr std::size_t CODE_LENGTH = 6;
constexpr std::string_view CONTEXT = words::Context::TwoStepAuthScreen;

std::string key(const char* kind, const char* name) {
  return std::string("Authentication.TwoStepVerification.") + kind + "." + name;
}

struct TwoStepPageProps {
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const TwoStepPageProps&) const = default;
};

struct TwoStepPageState {
  std::string code = {}, errorKey = {};
  bool isDeviceTrusted = false, isContinuing = false;
  bool operator==(const TwoStepPageState&) const = default;
};

// Asks for the code that an account with two-step verification has been sent.
class TwoStepPage : public Component<TwoStepPageProps, TwoStepPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

 private:
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }
  engine::InputService& input() const { return engine::current().input(); }

  void init() override {
    listen(input().began, [this](const Input& key, bool) {
      const bool isReturn = key.kind == InputKind::Key && key.key == KeyCode::Return;
      if (isReturn && _input && input().focusedBox() == _input) proceed();
    });
  }
  void didMount() override {
    events::screenLoaded(stream(), CONTEXT);
    if (_input) input().focus(*_input);
  }
  void willUnmount() override { release(); }
  void release() const {
    if (_input && input().focusedBox() == _input) input().release();
  }

  void enter(const std::string& digits) {
    if (digits == state.code) return;
    setState([&](TwoStepPageState& now) {
      now.code = digits;
      now.errorKey = "";
    });
  }

  Promise<Done> verify() {
    release();
    try {
      const BackNavigationLock locked(service<kelta::Store>());
      co_await dispatch(thunks::VerifyTwoStep, service<Networking>(), state.code, state.isDeviceTrusted);
    } catch (const Failure& failure) {
      events::formFieldValidation(stream(), CONTEXT, words::Field::TwoStepAuthCode, "");
      _isBusy = false;
      setState([&](TwoStepPageState& now) {
        now.errorKey = failure.what();
        now.code = "";
        now.isContinuing = false;
      });
      if (_input) input().focus(*_input);
      co_return Done{};
    }
    reportEphemeralCounter(AppLoginCounterNames::Success);
    (void)dispatch(thunks::LaunchAppParallel);
    co_return Done{};
  }
  void proceed() {
    if (state.code.size() < CODE_LENGTH || std::exchange(_isBusy, true)) return;
    setState(&TwoStepPageState::isContinuing, true);
    events::buttonClick(stream(), CONTEXT, words::Button::Continue);
    run(verify());
  }
  void help() {
    if (_isBusy) return;
    events::buttonClick(stream(), CONTEXT, words::Button::NeedHelpLink);
    dispatch(thunks::NavigateDown, webPage(flags::UniAppTwoStepHelpUrl(), "", TransitionAnimation::SlideInFromRight));
  }
  void resend() {
    events::buttonClick(stream(), CONTEXT, words::Button::ResendCode);
    (void)dispatch(thunks::ResendTwoStep, service<Networking>());
  }
  void trust() {
    if (_isBusy) return;
    events::buttonClick(stream(), CONTEXT, words::Button::RememberDevice);
    setState(&TwoStepPageState::isDeviceTrusted, !state.isDeviceTrusted);
  }

  Element renderMessage() {
    const Element prompt =
        TextLabel({textLook(font().Body, theme().TextDefault), Text = text(key("Label", "EnterEmailCode")),
                   TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y});
    const Element helpLine =
        widgets::AdjacentTextAndLink({.textLabelText = text(key("Label", "SimpleNeedHelp")),
                                      .textButtonText = text(key("Action", "ClickHere")),
                                      .textLabelColor = theme().TextDefault,
                                      .textButtonColor = theme().TextEmphasis,
                                      .onActivated = [this] { help(); },
                                      .textAttributes = textLook(font().Footer, theme().TextDefault)});
    const Element resendLine = make<FloodcheckTextAndLink>({.textLabelText = text(key("Label", "DidNotReceive")),
                                                            .textButtonText = text(key("Label", "Resend")),
                                                            .isEnabled = !state.isContinuing,
                                                            .onActivated = [this] { resend(); }});
    return Column({Gap = 8, HorizontalAlignment = Align::Center},
                  {{"Prompt", prompt}, {"Help", helpLine}, {"Resend", resendLine}});
  }

  Element renderForm() {
    const auto focused = [this] {
      if (_isBusy) return input().release();
      later([] { showFocused(); });
      if (!std::exchange(_hasReported, true))
        events::formInteraction(stream(), CONTEXT, words::Field::TwoStepAuthCode, words::ActionType::Focus);
    };
    const Element boxes = make<CodeBoxes>({.characterCount = CODE_LENGTH,
                                           .value = state.code,
                                           .onValueChanged = [this](const std::string& digits) { enter(digits); },
                                           .onFocused = focused,
                                           .input = _input,
                                           .attributes = {Size = {WHOLE, 48}}});
    const Element error =
        TextLabel({textLook(font().Footer, theme().Alert), Text = state.errorKey.empty() ? "" : text(state.errorKey),
                   TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y});
    const Element trusted = Row(
        {Gap = 10, VerticalAlignment = Align::Center},
        {{"Box", make<widgets::CheckBox>({.selected = state.isDeviceTrusted,
                                          .enabled = !state.isContinuing,
                                          .onActivated = [this] { trust(); },
                                          .attributes = {Size = 26}})},
         {"Text", TextButton({textLook(font().Body, theme().TextDefault), Text = text(key("Label", "TrustThisDevice")),
                              FitContent = Axis::XY, Activated = [this] { trust(); }})}});
    const Element button = make<widgets::GenericTextButton>({.themeSettings = widgets::SystemPrimaryButtonRetheme(),
                                                             .text = text("Authentication.SignUp.Label.Continue"),
                                                             .isDisabled = state.code.size() < CODE_LENGTH,
                                                             .isLoading = state.isContinuing,
                                                             .onActivated = [this] { proceed(); },
                                                             .attributes = {Size = {WHOLE, 48}}});
    return Column({Gap = 16, HorizontalAlignment = Align::Center}, {{"Code", boxes},
                                                                    {"Error", state.errorKey.empty() ? nothing : error},
                                                                    {"Trust", trusted},
                                                                    {"Continue", button}});
  }

  Element render() override {
    const Element title =
        TextLabel({textLook(font().Title, theme().TextEmphasis), Text = text(key("Label", "TwoStepVerification")),
                   Size = {WHOLE, 36}, FitText = true, MaxTextSize = 32});
    const Element panel = Column(
        {Size = {WHOLE - 40, 0}, FitContent = Axis::Y, MaxSize = {400, 10000}, Gap = 20, Padding = {0, 0, 0, 36}},
        {{"Title", title}, {"Message", renderMessage()}, {"Form", renderForm()}});
    return make<LogoWithContentsLayout>({.isAtBottom = props.formFactor != FormFactor::WIDE,
                                         .contents = panel,
                                         .topButtonEnabled = !state.isContinuing});
  }

  const ObjectRef _input = ObjectRef::slot();
  bool _isBusy = false, _hasReported = false;
};

const PageEntry TWO_STEP(AppPage::TwoStep, [](const PageInfo&) {
  return flags::UniAppLoginUIEnabled() ? InTheme("dark", make<TwoStepPage>({})) : nothing;
});

}  // namespace

}  // namespace app
