#include "app/frame/Pages.h"
#include "app/sign_up/BirthdayPicker.h"
#include "app/sign_up/Greeter.h"
#include "app/sign_up/SignUpLayout.h"
#include "common/account/EventStreamConstants.h"
#include "common/account/actions.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/style/AppTheme.h"

namespace app {

using namespace vuxel;
namespace words = EventStreamConstants;

namespace {

constexpr std::string_view BIRTHDAY_CONTEXT = words::Context::BirthdayScreen;

struct BirthdayPageState {
  Birthday birthday = firstBirthday();
  bool operator==(const BirthdayPageState&) const = default;
};

// The first step of the sign-up.
class BirthdayPage : public Component<NoState, BirthdayPageState> {
  const analytics::EventStream& stream() const { return service<Analytics>().EventStream; }

  void didMount() override { events::screenLoaded(stream(), BIRTHDAY_CONTEXT); }
  void proceed() {
    events::formInteraction(stream(), BIRTHDAY_CONTEXT, words::Field::Birthday, words::ActionType::Submit);
    dispatch(actions::SetSignUpBirthday{state.birthday});
    events::buttonClick(stream(), BIRTHDAY_CONTEXT, words::Button::Continue);
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::CharacterSelectionPage});
  }

  Element render() override {
    const Element picker = make<BirthdayPicker>({.birthday = state.birthday, .onChanged = [this](const Birthday& date) {
                                                   setState(&BirthdayPageState::birthday, date);
                                                 }});
    const Element buttons = make<AuthBackAndNextButton>(
        {.nextButtonText = text("Authentication.SignUp.Label.Continue"), .onNext = [this] { proceed(); }});
    const Element character =
        Frame({Size = WHOLE},
              {{"Shadow", ImageLabel({Size = {0.6 * WHOLE, 0.18 * WHOLE}, At = {HALF, WHOLE},
                                      Image = "kvrasset://textures/ui/UniApp/graphic/Auth/CharacterShadow.png"})},
               {"Character", make<Greeter>({})}});
    return make<SignUpLayout>({.titleTextKey = "Authentication.SignUp.Label.WhensYourBirthday",
                               .showDisclaimerLinks = true,
                               .widget = SignUpPanel({{"Picker", picker}, {"Buttons", buttons}}),
                               .character = character});
  }
};

const PageEntry BIRTHDAY(AppPage::Birthday, [](const PageInfo&) { return InTheme("dark", make<BirthdayPage>({})); });

}  // namespace

}  // namespace app
