#include <gmock/gmock.h>

#include "tests/upload_validation/Upload.h"

namespace {

using testing::ElementsAre;

constexpr const char* LOOKUP = "https://itemconfiguration.kivora.example/v1/creations/get-asset-details";
constexpr const char* FLAGGED = "The following asset IDs have not passed moderation:";
constexpr const char* UNKNOWN = "Could not fetch details for assets";

TEST(Moderation, NamesWhatHasNotPassedReview) {
  Upload upload;
  upload.site.world.assetReviews = {{"12", "ReviewPending"}};
  EXPECT_THAT(upload.validate(), ElementsAre(FLAGGED, "World.Shop.TopHat.Handle.Mesh.TextureContent ( 12 )"));
  const engine::WebRequest& request = upload.rig.requests().front();
  EXPECT_EQ(request.method + " " + request.url, std::string("POST ") + LOOKUP);
  EXPECT_EQ(request.body, R"({"assetIds":[11,12]})");

  // One asset for both, with more digits than a double holds.
  upload.assets.meshes["kvrassetid://9007199254740993"] = {};
  for (const char* const content : {"MeshContent", "TextureContent"}) {
    upload.mesh().properties[content] = "kvrassetid://9007199254740993";
  }
  upload.site.world.assetReviews = {{"9007199254740993", "Moderated"}};
  const std::string line = "World.Shop.TopHat.Handle.Mesh.TextureContent ( 9007199254740993 )";
  EXPECT_THAT(upload.validate(), ElementsAre(FLAGGED, line, line));
  upload.rig.answer("POST", LOOKUP, 200,
                    R"([{"assetId":9007199254740993,"status":"Approved"},{"assetId":99,"status":"Moderated"}])");
  EXPECT_THAT(upload.validate(), ElementsAre(FLAGGED, "99"));  // nobody asked for it
}

TEST(Moderation, RefusesReferencesWithoutAnIdBeforeAskingTheSite) {
  for (const std::string reference : {"", "kvrassetid://12/", "kvrassetid://9223372036854775808"}) {
    Upload upload;
    upload.mesh().properties["TextureContent"] = reference;
    EXPECT_THAT(upload.validate(), ElementsAre("Could not parse ContentId", reference));
    EXPECT_TRUE(upload.rig.requests().empty());
  }
}

TEST(Moderation, JudgesTheSitesReply) {
  const auto details = [](const std::string& second) {
    return R"([{"assetId":11,"status":"Approved"})" + second + "]";
  };
  const std::vector<std::pair<std::string, Upload::Reasons>> cases = {
      {details(R"(,{"assetId":12,"status":"Anything"})"), {}},
      {details(R"(,{"assetId":11,"status":"Approved"})"), {UNKNOWN}},
      {details(R"(,{"assetId":99,"status":"Unknown"})"), {UNKNOWN}},
      {details(""), {UNKNOWN}},
      {details(R"(,{"assetId":12,"status":null})"), {UNKNOWN}},
      {details(R"(,{"status":"Approved"})"), {UNKNOWN}},
      {R"({"errors":[]})", {UNKNOWN}},
      {"<html>", {UNKNOWN}},
  };
  for (const auto& [reply, reasons] : cases) {
    Upload upload;
    upload.rig.answer("POST", LOOKUP, 200, reply);
    EXPECT_EQ(upload.validate(), reasons) << reply;
  }
}

TEST(Moderation, TriesSixTimesWithGrowingWaits) {
  Upload upload;
  upload.rig.answer("POST", LOOKUP, 503, "");
  std::vector<double> times;
  const Connection sent = upload.rig.engine().web().sent.connect(
      [&](const engine::WebRequest&) { times.push_back(std::round(upload.rig.engine().now() * 2) / 2); });
  std::vector<Upload::Reasons> said;
  UGCValidation::validateAsync(upload.selection(), upload.type,
                               [&](bool, const auto& reasons) { said.push_back(reasons); });
  upload.rig.advance(15);
  EXPECT_TRUE(said.empty());
  upload.rig.advance(30);
  EXPECT_THAT(times, ElementsAre(0, 0.5, 1.5, 3.5, 7.5, 15.5));
  EXPECT_THAT(said, ElementsAre(ElementsAre(UNKNOWN)));
}

TEST(Moderation, ASecondTryMaySucceed) {
  Upload upload;
  upload.rig.answer("POST", LOOKUP, {httpReply(HttpProblem::ConnectFail)}, 2);
  EXPECT_TRUE(upload.validate().empty());
  EXPECT_EQ(upload.rig.requests().size(), 4u);  // two validations
}

}  // namespace
