#pragma once

#include <optional>
#include <string>

#include "app/sign_in/thunks.h"
#include "common/navigation/AppPage.h"
#include "engine/input/Input.h"
#include "packages/vuxel/Component.h"

namespace app {

struct LoginViewProps {
  AppPage currentPage = AppPage::None;  // from the store
  bool operator==(const LoginViewProps&) const = default;
};

struct LoginViewState {
  std::string errorKey = {};
  bool canLogIn = false;  // something stands in both fields
  bool isLoginInProgress = false;
  bool forceLoginByUsername = false;
  bool operator==(const LoginViewState&) const = default;
};

// Where whoever has an account signs in. The password stands in its field and nowhere else.
class LoginView : public vuxel::Component<LoginViewProps, LoginViewState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void willUnmount() override { releaseFocus(); }
  vuxel::Element render() override;
  vuxel::Element renderForm();

  void follow(Object& field);
  void press(KeyCode key);
  void steer(const Input& push);
  ObjectRef neighbour(bool isAbove) const;
  void logIn(bool byButton);
  Promise<Done> attempt(std::optional<CaptchaData> captcha);
  void fail(const LoginFailure& failure);
  void handOver(const std::string& cvalue, const std::string& password) const;
  void takeOver(const std::string& credentials);
  void forgot();
  void releaseFocus() const;
  void report(std::string_view button) const;

  const ObjectRef _name = ObjectRef::slot(), _password = ObjectRef::slot(), _button = ObjectRef::slot(),
                  _forgot = ObjectRef::slot();
  bool _isBusy = false;  // at once, where the state is only drawn with the next frame
  bool _hasFocused = false, _hasReportedName = false, _hasReportedPassword = false;
};

}  // namespace app
