#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace shell {

struct AccountFormProps {
  std::string title = {}, description = {}, button = {};
  std::string name = {}, password = {};          // as they have been typed
  std::string nameRule = {}, passwordRule = {};  // "": any will do
  bool isOnTop = false;
  bool isWaiting = false;  // nothing but B does anything
  ObjectRef nameBox = {}, passwordBox = {}, buttonBox = {};
  Callback<void(const std::string&)> onName = {}, onPassword = {};
  Callback<void()> onSubmit = {};
  bool operator==(const AccountFormProps&) const = default;
};

// A screen that asks for a user name and a password.
class AccountForm : public vuxel::Component<AccountFormProps> {
  vuxel::Element render() override;
  vuxel::Element entry(const std::string& label, const std::string& rule, bool isPassword) const;
  void showTerms();
  double _termsShown = -1;  // when
};

}  // namespace shell
