#include <gtest/gtest.h>

#include "base/Folders.h"
#include "base/Text.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

Json brief(const Json& value) {  // of each list only the first
  if (!value.items().empty()) return Json::List{brief(value.items().front())};
  if (value.members().empty()) return value;
  Json::Record members;
  for (const auto& [name, part] : value.members()) members.emplace_back(name, brief(part));
  return Json::record(std::move(members));
}

// envelopes.txt tells whoever writes requests what each call gets.
TEST(Site, AnswersAsItsEnvelopesSay) {
  std::optional<site::Site> site;
  Rig rig;
  rig.setWallTime(1'797'000'000);
  std::string call;
  std::string told;
  int calls = 0;
  const auto check = [&] {
    if (call.empty()) return;
    ++calls;
    const std::vector<std::string_view> words = split(call, " ");
    const std::size_t body = call.find(' ', call.find("https"));
    const auto answer = site->answer({.method = std::string(words.at(0)),
                                      .url = std::string(words.at(1)),
                                      .body = body == std::string::npos ? "" : call.substr(body + 1),
                                      .authenticated = true});
    ASSERT_TRUE(answer) << "Nobody answers " << call;
    const std::string& reply = answer->reply.Body;
    EXPECT_EQ(std::to_string(answer->reply.StatusCode) + (reply.empty() ? "" : " " + brief(Json::parse(reply)).dump()),
              told)
        << call;
  };
  const std::string file = readFile(dataFile("../tests/site/envelopes.txt"));
  for (std::string_view line : split(file, "\n")) {
    if (line.starts_with('#')) {
      check();
      call.clear();
      site.emplace();
      continue;
    }
    if (line.starts_with(' ')) {
      told += line.substr(line.find_first_not_of(' '));
      continue;
    }
    check();
    call = line;
    told.clear();
  }
  check();
  EXPECT_GT(calls, 50);
}

}  // namespace
