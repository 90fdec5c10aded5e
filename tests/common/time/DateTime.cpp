#include "common/time/DateTime.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"

namespace {

class DateTimes : public testing::Test {
 protected:
  void in(const std::string& zone) { rig.host().zone.name.set(zone); }
  Rig rig;
};

TEST_F(DateTimes, IsoTextsNameTheSameMomentInEveryZone) {
  const std::pair<const char*, double> cases[] = {{"2017-04-10T20:40:16Z", 1491856816},
                                                  {"2017-04-10T20:40:16+01:00", 1491856816 - 3600},
                                                  {"2017-04-10T20:40:16-01:00", 1491856816 + 3600},
                                                  {"2017-04-10T20:40:16.25-05:30", 1491856816.25 + 19800},
                                                  {"2017-07-10T20:40:16Z", 1499719216},
                                                  {"1988-03-17", 574560000},
                                                  {"1988-03-17T10:30Z", 574560000}};  // no time without seconds
  for (const char* zone : {"UTC", "America/New_York", "Europe/Berlin", "Europe/London", "Asia/Singapore"}) {
    in(zone);
    for (const auto& [text, timestamp] : cases) {
      const auto time = DateTime::fromIsoDate(text);
      ASSERT_TRUE(time) << text;
      EXPECT_EQ(time->GetUnixTimestamp(), timestamp) << text << " in " << zone;
    }
    EXPECT_EQ(DateTime(2017, 11, 3, 12, 34, 51).GetIsoDate(), "2017-11-03T12:34:51Z");
  }
  EXPECT_TRUE(rig.warnings().empty());
}

TEST_F(DateTimes, ATextWithoutZoneIsReadInTheDevicesZoneAtThatDate) {
  in("Europe/Berlin");
  EXPECT_EQ(DateTime::fromIsoDate("2017-07-10T20:40:16")->GetIsoDate(), "2017-07-10T18:40:16Z");
  EXPECT_EQ(DateTime::fromIsoDate("2017-01-10T20:40:16")->GetIsoDate(), "2017-01-10T19:40:16Z");
  EXPECT_EQ(rig.warnings().size(), 2u);
  EXPECT_EQ(rig.warnings()[0],
            "Invalid time zone in ISO 8601 date: \"2017-07-10T20:40:16\" -- falling back to local time");
}

TEST_F(DateTimes, UnreadableTextsGiveNothingAndAWarning) {
  for (const char* text :
       {"", "yesterday", "2017-13-01", "2017-02-30", "99999999999999999999-01-01", "2017-01-01T25:00:00Z", "2017-01"}) {
    EXPECT_FALSE(DateTime::fromIsoDate(text)) << text;
  }
  EXPECT_EQ(rig.warnings().size(), 7u);
  EXPECT_EQ(rig.warnings()[1], "Invalid ISO 8601 date: \"yesterday\"");
}

TEST_F(DateTimes, FormatsByTokens) {
  const DateTime afternoon(2016, 1, 2, 15, 8, 9);
  const std::pair<const char*, const char*> cases[] = {{"YYYY M MM D DD", "2016 1 01 2 02"},
                                                       {"H HH h hh m mm s ss", "15 15 3 03 8 08 9 09"},
                                                       {"MMM MMMM DDD DDDD", "Jan January Sat Saturday"},
                                                       {"A a", "PM pm"},
                                                       {"l", "1/2/2016"},
                                                       {"[Hello, world!]", "Hello, world!"},
                                                       {"[YYYY-MM-DD] YYYY", "YYYY-MM-DD 2016"},
                                                       {"D [open", "2 open"}};
  for (const auto& [format, text] : cases) EXPECT_EQ(afternoon.Format(format, TimeZone::UTC), text);
  EXPECT_EQ(DateTime(2016, 1, 2).Format("H HH h hh a", TimeZone::UTC), "0 00 12 12 am");
  EXPECT_EQ(DateTime(2016, 1, 2, 12).Format("H h a", TimeZone::UTC), "12 12 pm");
}

TEST_F(DateTimes, ComparesAtAGranularity) {
  const DateTime monday(2017, 5, 8);
  for (const auto& [day, same] : {std::pair(7, true), {9, true}, {13, true}, {14, false}, {6, false}}) {
    EXPECT_EQ(DateTime(2017, 5, day).IsSame(monday, TimeUnit::Weeks, TimeZone::UTC), same) << day;
  }
  // Less than seven days apart, yet in two weeks.
  EXPECT_FALSE(DateTime(2017, 5, 8, 23).IsSame(DateTime(2017, 5, 15, 1), TimeUnit::Weeks, TimeZone::UTC));
  const DateTime time(2003, 6, 11, 15, 8, 9);
  const DateTime next(2003, 6, 11, 15, 8, 10);
  EXPECT_FALSE(time.IsSame(next));
  EXPECT_TRUE(time.IsSame(next, TimeUnit::Minutes));
  EXPECT_FALSE(time.IsSame(DateTime(2004, 6, 11, 15, 8, 9), TimeUnit::Years));
}

TEST_F(DateTimes, RelativeLabelsGrowWithTheDistance) {
  struct Case {
    DateTime time;
    const char *longLabel, *shortLabel;
  };
  const Case cases[] = {{DateTime(2015, 4, 20, 13), "1:00 PM", "1:00 PM"},
                        {DateTime(2015, 4, 19, 13), "Sun | 1:00 PM", "Sun"},
                        {DateTime(2015, 1, 20, 13), "Jan 20 | 1:00 PM", "Jan 20"},
                        {DateTime(2010, 1, 20, 13), "Jan 20, 2010 | 1:00 PM", "Jan 20, 2010"}};
  const DateTime epoch(2015, 4, 20);
  for (const Case& c : cases) {
    EXPECT_EQ(c.time.GetLongRelativeTime(epoch, TimeZone::UTC), c.longLabel);
    EXPECT_EQ(c.time.GetShortRelativeTime(epoch, TimeZone::UTC), c.shortLabel);
  }
}

TEST_F(DateTimes, TheChinaEditionHasLabelsOfItsOwn) {
  rig.host().settings.set("ChinaLicensingApp", "true");
  EXPECT_EQ(DateTime(2015, 4, 20, 13).GetLongRelativeTime(DateTime(2015, 4, 20), TimeZone::UTC), "13:00 下午");
  EXPECT_EQ(DateTime(2010, 1, 20, 1).GetShortRelativeTime(DateTime(2015, 4, 20), TimeZone::UTC), "2010年1月20日");
}

TEST_F(DateTimes, TheEnginesOwnDatesSpeakTheLocale) {
  rig.host().settings.set("UseDateTimeType", "true");
  rig.host().settings.set("EnableDateTimeType", "true");
  const DateTime time(2015, 3, 20, 13, 5);
  EXPECT_EQ(time.Format("D. MMMM", TimeZone::UTC, "de-de"), "20. März");
  EXPECT_EQ(time.Format("l", TimeZone::UTC, "de-de"), "20.3.2015");
  for (const std::string& odd : {std::string(200, 'x'), std::string("en@@=th"), std::string("\xFF\xFE")}) {
    EXPECT_EQ(time.Format("MMM l", TimeZone::UTC, odd), "Mar 3/20/2015");
    EXPECT_EQ(time.GetShortRelativeTime({}, TimeZone::UTC, odd), "Mar 20, 2015");
  }
  EXPECT_EQ(time.GetShortRelativeTime({}, TimeZone::UTC, "en-us"), "Mar 20, 2015");
  EXPECT_EQ(time.Format("l; ll; lll", TimeZone::UTC, "en-us"), "3/20/2015; Mar 20, 2015; Mar 20, 2015, 1:05\u202FPM");
  EXPECT_FALSE(DateTime::fromIsoDate("yesterday"));
  EXPECT_TRUE(rig.warnings().empty());
}

}  // namespace
