#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>

#include "base/Folders.h"
#include "engine/Rig.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "site/Site.h"

namespace {

// Wears the site's things, in the client's own scene.
class SiteFigures : public testing::Test {
 protected:
  static constexpr int WIDTH = 120, HEIGHT = 150;

  SiteFigures() {
    rig.engine().scene().camera().set(Pose = looking({-4.2, 1.9, -11}, {4, -1.6, 11}, {0, 1, 0}), FieldOfView = 32);
  }
  void wear(const std::string& property, const std::string& id) {
    AvatarDescription description{.assets = {{property, id}}};
    description.assets.emplace("HairAccessory", "10056");
    engine::Avatars& avatars = rig.engine().scene().avatars;
    if (!model) {
      avatars.buildAvatar(description).andThen([&](const ObjectRef& made) { model = made; });
      rig.settle();
      model->setParent(&rig.engine().scene().world());
    } else {
      (void)avatars.apply(model->find("Humanoid")->ref(), description);
    }
    rig.settle();
  }

  site::Site site;
  Rig rig{{.viewport = {WIDTH, HEIGHT}, .draws = true, .site = site.responder()}};
  ObjectRef model;
};

TEST_F(SiteFigures, NoTwoThingsLookAlike) {
  const std::map<std::string, std::string> properties = {{"Hat", "HatAccessory"},
                                                         {"Hair", "HairAccessory"},
                                                         {"Head", "Head"},
                                                         {"Face", "Face"},
                                                         {"Shirt", "Shirt"},
                                                         {"TShirt", "TShirt"},
                                                         {"Pants", "Pants"},
                                                         {"Gear", "Gear"},
                                                         {"FaceAccessory", "FaceAccessory"},
                                                         {"Neck", "NeckAccessory"},
                                                         {"Back", "BackAccessory"},
                                                         {"Shoulder", "ShouldersAccessory"},
                                                         {"Front", "FrontAccessory"},
                                                         {"Waist", "WaistAccessory"},
                                                         {"Torso", "Torso"},
                                                         {"RightArm", "RightArm"},
                                                         {"LeftArm", "LeftArm"},
                                                         {"RightLeg", "RightLeg"},
                                                         {"LeftLeg", "LeftLeg"}};
  std::map<std::vector<std::uint32_t>, std::string> seen;
  std::vector<drawing::Bitmap> pictures;
  for (const auto& [id, item] : site.world.items) {
    const auto property = properties.find(item.type);
    if (property == properties.end()) continue;
    wear(property->second, id);
    std::vector<std::uint32_t> look;
    for (const double angle : {150.0, 0.0}) {  // from behind, and from the front
      engine::moveModel(*model, turned({0, angle, 0}));
      rig.step();
      const drawing::Bitmap& picture = rig.engine().painter().screen();
      look.insert(look.end(), picture.pixels.begin(), picture.pixels.end());
      if (angle == 0 || item.type == "Back") pictures.push_back(picture);
    }
    const auto [other, isNew] = seen.emplace(std::move(look), item.name);
    EXPECT_TRUE(isNew) << item.name << " looks like " << other->second;
  }
  constexpr int ROW = 20;
  drawing::Bitmap sheet(ROW * WIDTH, (int(pictures.size()) / ROW + 1) * HEIGHT);
  for (int i = 0; i < int(pictures.size()); ++i) {
    for (int y = 0; y < HEIGHT; ++y)
      std::memcpy(sheet.row(i / ROW * HEIGHT + y) + i % ROW * WIDTH, pictures[std::size_t(i)].row(y), WIDTH * 4);
  }
  const std::filesystem::path folder = builtFile("pictures");
  std::filesystem::create_directories(folder);
  drawing::writePng(sheet, (folder / "figures-things.png").string());
}

}  // namespace
