#include <gtest/gtest.h>

#include "common/configuration/Settings.h"
#include "engine/Rig.h"
#include "shell/look/groupDigits.h"
#include "shell/look/textLocale.h"

namespace {

TEST(Languages, DigitsStandInThrees) {
  struct Case {
    const char *number, *locale, *text;
  };
  for (const Case& one :
       {Case{"1000000", "en-us", "1,000,000"}, Case{"1000000", "de-de", "1.000.000"}, Case{"-1000", "en-us", "-1,000"},
        Case{" 1000.55 ", "en-us", "1,000.55"}, Case{"1234567", "fr-FR", "1\u00A0234\u00A0567"},
        Case{"1000", "zh-tw", "1000"}, Case{"1000", "ko-kr", "1,000"}, Case{"999", "en-us", "999"},
        Case{"about 1000", "en-us", "about 1000"}})
    EXPECT_EQ(shell::groupDigits(one.number, one.locale), one.text) << one.locale;
}

TEST(Languages, TextsFollowTheConsole) {
  const Rig rig;
  struct Case {
    const char *console, *older, *newer;
  };
  for (const Case& one :
       {Case{"de-de", "de-de", "de-de"}, Case{"es-mx", "es-es", "en-us"}, Case{"zh-tw", "en-us", "zh-tw"},
        Case{"pt-pt", "en-us", "en-us"}, Case{"pt-br", "pt-br", "pt-br"}, Case{"en-gb", "en-us", "en-us"},
        Case{"", "en-us", "en-us"}}) {
    settings::set("XboxLocV2", "false");
    EXPECT_EQ(shell::textLocale(one.console), one.older) << one.console;
    settings::set("XboxLocV2", "true");
    EXPECT_EQ(shell::textLocale(one.console), one.newer) << one.console;
  }
}

}  // namespace
