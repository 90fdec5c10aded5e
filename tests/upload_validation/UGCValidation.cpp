#include "upload_validation/UGCValidation.h"

#include <gmock/gmock.h>

#include <limits>

#include "tests/upload_validation/Upload.h"
#include "upload_validation/checks.h"

namespace {

using Reasons = Upload::Reasons;
using testing::ElementsAre;

const Reasons FLAGS = {"UGCValidateProperties", "UGCValidateTags", "UGCValidateMeshBounds", "UGCValidateTextureSize",
                       "UGCValidateHandleSize"};

struct Case {
  std::string what;
  std::function<void(Upload&)> change;
  Reasons reasons;
  std::string flag = {};
};

void check(const std::vector<Case>& cases) {
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    Upload upload;
    one.change(upload);
    if (!one.flag.empty()) {
      EXPECT_EQ(upload.validate(), Reasons()) << "while " << one.flag << " is off";
      upload.turnOn(one.flag);
    }
    EXPECT_EQ(upload.validate(), one.reasons);
  }
}

TEST(UGCValidation, AcceptsAGoodHatWithEveryCheckOn) {
  Upload upload;
  for (const std::string& flag : FLAGS) upload.turnOn(flag);
  upload.handle().children.push_back({"TextValue", "AvatarPartScaleType"});
  upload.handle().children.push_back({"TouchTransmitter", "Anything"});
  EXPECT_EQ(upload.validate(), Reasons());
}

TEST(UGCValidation, TakesExactlyOneObject) {
  Upload upload;
  const auto ask = [&](const std::vector<Shared<engine::InspectedObject>>& selection) {
    Reasons said;
    UGCValidation::validateAsync(selection, AssetType::Shirt, [&](bool, const Reasons& reasons) { said = reasons; });
    return said;  // without a frame
  };
  const auto hat = upload.selection()[0];
  EXPECT_THAT(ask({}), ElementsAre("No instances selected"));
  EXPECT_THAT(ask({hat, hat}), ElementsAre("More than one instance selected"));
  EXPECT_THAT(ask({hat}), ElementsAre("Could not validate"));
}

TEST(UGCValidation, RefusesATreeOfAnotherShape) {
  check({
      {"a model", [](Upload& u) { u.hat.className = "Model"; }, {"Expected top-level instance to be a Accessory"}},
      {"a mesh solid as handle",
       [](Upload& u) { u.handle().className = "MeshSolid"; },
       {"Could not find a Block called Handle inside TopHat"}},
      {"no attachment",
       [](Upload& u) { u.attachment().name = "hatAttachment"; },
       {"Could not find a Attachment called HatAttachment inside Handle"}},
      {"no attachment of three",
       [](Upload& u) { u.type = AssetType::ShoulderAccessory; },
       {"Could not find a Attachment called NeckAttachment or LeftCollarAttachment or RightCollarAttachment inside "
        "Handle"}},
      {"no mesh", [](Upload& u) { u.mesh().className = "Decal"; }, {"Could not find a Mesh called * inside Handle"}},
      {"a value of another name",
       [](Upload& u) {
         u.handle().children.push_back({"TextValue", "ScaleType"});
       },
       {"Unexpected Descendants:\nWorld.Shop.TopHat.Handle.ScaleType"}},
      {"two attachments of the type",
       [](Upload& u) {
         u.type = AssetType::ShoulderAccessory;
         u.attachment().name = "LeftCollarAttachment";
         u.handle().children.push_back({"Attachment", "NeckAttachment"});
       },
       {"Unexpected Descendants:\nWorld.Shop.TopHat.Handle.NeckAttachment"}},
      {"something with something inside",
       [](Upload& u) {
         u.hat.children.push_back({"Folder", "More", {}, {}, {{"Script", "Run"}}});
       },
       {"Unexpected Descendants:\nWorld.Shop.TopHat.More\nWorld.Shop.TopHat.More.Run"}},
      {"an unfinished handle first: only its attachment had matched",
       [](Upload& u) {
         u.hat.children.insert(u.hat.children.begin(),
                               {"Block", "Handle", {}, {}, {{"Attachment", "HatAttachment"}, {"Decal", "Sticker"}}});
       },
       {"Unexpected Descendants:\nWorld.Shop.TopHat.Handle\nWorld.Shop.TopHat.Handle.Sticker"}},
      {"names of body parts",
       [](Upload& u) {
         u.hat.name = "Head";
         u.mesh().name = "Left Arm";
       },
       {"World.Shop.Head has an invalid name", "World.Shop.Head.Handle.Left Arm has an invalid name"}},
      {"names that only look like them",
       [](Upload& u) {
         u.hat.name = "%s head";
         u.mesh().name = "LeftArm";
       },
       {}},
  });
}

TEST(UGCValidation, ChecksMaterialsAndTrianglesAlways) {
  const Reasons material = {"Invalid materials for", "World.Shop.TopHat.Handle", "Accepted materials are Plastic"};
  check({
      {"another material", [](Upload& u) { u.handle().properties["Material"] = "Wood"; }, material},
      {"only the first failure counts",
       [](Upload& u) {
         u.handle().properties["Material"] = "Wood";
         u.meshData().triangles = 9999;
       },
       material},
      {"a triangle too many",
       [](Upload& u) { u.meshData().triangles = 4001; },
       {"Mesh has 4001 triangles, but the limit is 4000"}},
      {"a mesh that cannot be read", [](Upload& u) { u.assets.meshes.clear(); }, {"Failed to load mesh data"}},
      {"no mesh content",
       [](Upload& u) { u.mesh().properties.erase("MeshContent"); },
       {"Mesh must contain valid MeshContent"}},
  });
}

TEST(UGCValidation, ChecksPropertiesAndTagsWhileSwitchedOn) {
  const std::string path = "Expected World.Shop.TopHat";
  std::vector<Case> cases = {
      {"anchored",
       [](Upload& u) { u.handle().properties["Anchored"] = true; },
       {path + ".Handle.Anchored to be false"}},
      {"moved mesh",
       [](Upload& u) {
         u.mesh().properties["Offset"] = Vector3{0, 0.5, 0};
       },
       {path + ".Handle.Mesh.Offset to be 0, 0, 0"}},
      {"physical properties",
       [](Upload& u) { u.handle().properties["PhysicalProperties"] = 1.0; },
       {path + ".Handle.PhysicalProperties to be not defined"}},
      {"another colour",
       [](Upload& u) { u.handle().properties["Tint"] = rgb(163, 162, 166); },
       {path + ".Handle.Tint to be 163, 162, 165"}},
      {"another shape",
       [](Upload& u) { u.handle().properties["Shape"] = "Ball"; },
       {path + ".Handle.Shape to be Block"}},
      {"no number",
       [](Upload& u) { u.handle().properties["TopSurfaceA"] = std::numeric_limits<double>::quiet_NaN(); },
       {path + ".Handle.TopSurfaceA to be -0.5"}},
      {"nearly the same", [](Upload& u) { u.handle().properties["Friction"] = 0.300001; }, {}},
      {"the accessory itself comes last",
       [](Upload& u) {
         u.hat.properties["Archivable"] = false;
         u.attachment().properties["Visible"] = true;
       },
       {path + ".Handle.HatAttachment.Visible to be false"}},
      {"the accessory itself",
       [](Upload& u) { u.hat.properties["Archivable"] = false; },
       {path + ".Archivable to be true"}},
  };
  for (Case& one : cases) one.flag = "UGCValidateProperties";
  cases.push_back(
      {"tags",
       [](Upload& u) {
         u.hat.tags = {"a"};
         u.mesh().tags = {"b", "c"};
       },
       {"The following objects contain TagService tags:", "World.Shop.TopHat.Handle.Mesh", "World.Shop.TopHat"},
       "UGCValidateTags"});
  check(cases);

  Upload upload;
  EXPECT_THAT(UGCValidation::validateProperties({"Gadget", "Lamp"}),
              ElementsAre("Property Archivable does not exist on type Gadget"));
}

TEST(UGCValidation, ChecksTheMeshAgainstTheBoxRoundItsAttachment) {
  const auto tooLarge = [](const std::string& type, const std::string& size) {
    return Reasons{"Mesh is too large!", "Max size for type " + type + " is ( " + size + " )",
                   "Use Mesh.Scale if needed"};
  };
  const auto waist = [](double z) {
    return [z](Upload& u) {
      u.type = AssetType::WaistAccessory;
      u.attachment().name = "WaistBackAttachment";
      u.mesh().name = "WaistBackAttachment";  // never taken for the attachment
      u.attachment().properties["Transform"] = Transform{.position = {0, 5, 0}};
      u.meshData().vertices = {{0, 5, z}};
    };
  };
  const auto turned = [](Vector3 vertex) {  // a quarter turn about the upward axis
    return [vertex](Upload& u) {
      u.attachment().properties["Transform"] = Transform{.right = {0, 0, -1}, .back = {1, 0, 0}};
      u.type = AssetType::BackAccessory;
      u.attachment().name = "BodyBackAttachment";
      u.meshData().vertices = {vertex};
    };
  };
  std::vector<Case> cases = {
      {"on the face of the box",
       [](Upload& u) {
         u.meshData().vertices = {{1.5, -2, 1.5}};
       },
       {}},
      {"on its face, for an attachment beside the middle",
       [](Upload& u) {
         u.attachment().properties["Transform"] = Transform{.position = {0.7, 0, 0}};
         u.meshData().vertices = {{2.2, 0, 0}};
       },
       {}},
      {"just outside",
       [](Upload& u) {
         u.meshData().vertices = {{0, 0, 0}, {1.501, 0, 0}};
       },
       tooLarge("Hat", "3, 4, 3")},
      {"scaled out of it",
       [](Upload& u) {
         u.mesh().properties["Scale"] = Vector3{1, 2.5, 1};
       },
       tooLarge("Hat", "3, 4, 3")},
      {"the shifted box's far end", waist(3), {}},
      {"past its far end", waist(3.001), tooLarge("WaistAccessory", "4, 2, 5.5")},
      {"past its near end", waist(-2.501), tooLarge("WaistAccessory", "4, 2, 5.5")},
      {"along the attachment's own axis", turned({0, 0, -5}), {}},
      {"across it", turned({5, 0, 0}), tooLarge("BackAccessory", "10, 7, 4")},
      {"no point",
       [](Upload& u) {
         u.meshData().vertices = {{0, std::numeric_limits<double>::quiet_NaN(), 0}};
       },
       {"Failed to read mesh"}},
  };
  for (Case& one : cases) one.flag = "UGCValidateMeshBounds";
  check(cases);

  Upload unreadable;
  unreadable.turnOn("UGCValidateMeshBounds");
  unreadable.assets.meshes.clear();
  EXPECT_THAT(unreadable.validate(), ElementsAre("Failed to read mesh"));
  unreadable.mesh().properties["MeshContent"] = "";
  EXPECT_THAT(unreadable.validate(), ElementsAre("Mesh must contain valid MeshContent"));
}

TEST(UGCValidation, TheHairBoxIsChosenOnceForTheWholeRun) {
  const auto fits = [](Upload& upload, Vector3 vertex) {
    upload.turnOn("UGCValidateMeshBounds");
    upload.type = AssetType::HairAccessory;
    upload.attachment().name = "HairAttachment";
    upload.meshData().vertices = {vertex};
    return upload.validate().empty();
  };
  {
    Upload upload;
    EXPECT_FALSE(fits(upload, {0, 3, 2}));
    upload.turnOn("UGCHairV2");
    EXPECT_FALSE(fits(upload, {0, 3, 2}));
  }
  Upload upload({{"UGCHairV2", "true"}});
  EXPECT_TRUE(fits(upload, {0, 3, 2}));
  EXPECT_TRUE(fits(upload, {0, -2, -1.5}));
  EXPECT_FALSE(fits(upload, {0, -2.001, 0}));
}

TEST(UGCValidation, ChecksTextureAndHandleSizeWhileSwitchedOn) {
  const auto handleTooSmall = [](const std::string& extent) {
    return Reasons{"Accessory Handle size should be at least the size of the mesh ( " + extent + " )"};
  };
  check({
      {"a texture too high",
       [](Upload& u) {
         u.assets.textures.begin()->second = {256, 257};
       },
       {"Texture size is 256x257 px, but the limit is 256x256 px"},
       "UGCValidateTextureSize"},
      {"a texture that cannot be read",
       [](Upload& u) { u.assets.textures.clear(); },
       {"Failed to load texture data", "There is no such asset: \"https://www.kivora.example/asset?id=12\""},
       "UGCValidateTextureSize"},
      {"a mesh a little larger than the handle",
       [](Upload& u) {
         u.meshData().vertices = {{0, 0, 0}, {2.09, 1.09, 2.09}};
       },
       {},
       "UGCValidateHandleSize"},
      {"a mesh larger on one axis, all on its negative side",
       [](Upload& u) {
         u.meshData().vertices = {{-9, -9, -9}, {-8, -7.874, -8}};
       },
       handleTooSmall("1, 1.13, 1"), "UGCValidateHandleSize"},
      {"a mesh without vertices", [](Upload& u) { u.meshData().vertices.clear(); }, {}, "UGCValidateHandleSize"},
      {"endless vertices",
       [](Upload& u) {
         u.meshData().vertices.push_back({0, std::numeric_limits<double>::infinity(), 0});
       },
       {"Failed to read mesh"},
       "UGCValidateHandleSize"},
  });
  Upload bare;
  bare.turnOn("UGCValidateTextureSize");
  bare.mesh().properties.erase("TextureContent");
  EXPECT_THAT(bare.validate(), ElementsAre("Mesh must contain valid TextureContent"));
}

TEST(UGCValidation, OnlyTheBlockingFormReadsWithinTheCall) {
  Upload upload;
  bool isAsyncDone = false;
  UGCValidation::validateAsync(
      upload.selection(), upload.type, [&](bool success, const Reasons&) { isAsyncDone = success; }, true);
  EXPECT_TRUE(UGCValidation::validate(upload.selection(), upload.type, true).isSettled());
  EXPECT_FALSE(isAsyncDone);
  upload.rig.settle();
  EXPECT_TRUE(isAsyncDone);
  EXPECT_TRUE(upload.rig.requests().empty());
}

TEST(UGCValidation, EndsWithItsEngineWhereverItWaits) {
  for (const double waited : {0.0, 0.3}) {  // for the mesh, for the next attempt
    Upload upload;
    upload.rig.answer("POST", "*", 503, "");
    UGCValidation::validateAsync(upload.selection(), upload.type, [](bool, const Reasons&) { FAIL(); });
    upload.rig.advance(waited);
  }
}

}  // namespace
