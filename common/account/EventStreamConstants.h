#pragma once

#include <string_view>

// How signing in and up is reported: what was pressed, where, and what came of it.
namespace EventStreamConstants {

namespace Button {
inline constexpr std::string_view Continue = "continue", SignUp = "signup", LogIn = "login",
                                  ShowPassword = "showPassword", HidePassword = "hidePassword",
                                  DismissCornerX = "dismissCornerX", ForgotPassword = "forgotPassword",
                                  NeedHelpLink = "needHelpLink", ResendCode = "resendCode",
                                  RememberDevice = "rememberDevice", AvatarSelected = "avatarSelected",
                                  GenderFemale = "genderFemale", GenderMale = "genderMale",
                                  ConfirmBirthday = "confirmBirthday", UsernameNext = "usernameNext",
                                  PasswordNext = "passwordNext";
}
namespace Field {
inline constexpr std::string_view Birthday = "birthday", BirthdayYear = "birthdayYear", BirthdayMonth = "birthdayMonth",
                                  BirthdayDay = "birthdayDay", Username = "username", Password = "password",
                                  TwoStepAuthCode = "loginAuthCode";
}
namespace Context {
inline constexpr std::string_view LandingScreen = "landingScreen", BirthdayScreen = "birthdayScreen",
                                  SignupAvatarScreen = "signupAvatarScreen", UsernameScreen = "usernameScreen",
                                  PasswordScreen = "passwordScreen", LoginScreen = "loginScreen",
                                  TwoStepAuthScreen = "login2SVScreen", SinglePageSignUpScreen = "uniSignUpScreen";
}
namespace ActionType {
inline constexpr std::string_view Submit = "submit", Focus = "focus";
}

}  // namespace EventStreamConstants
