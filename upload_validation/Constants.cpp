#include "upload_validation/Constants.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"

namespace UGCValidation {

namespace {

std::map<AssetType, AssetTypeInfo> assetTypes() {
  const AssetTypeInfo hair = engine::current().host().settings.flag("UGCHairV2")
                                 ? AssetTypeInfo{{"HairAttachment"}, {3, 5, 3.5}, {0, 0.5, 0.25}}
                                 : AssetTypeInfo{{"HairAttachment"}, {3, 4, 3}};
  return {
      {AssetType::Hat, {{"HatAttachment"}, {3, 4, 3}}},
      {AssetType::HairAccessory, hair},
      {AssetType::FaceAccessory, {{"FaceFrontAttachment"}, {3, 2, 2}}},
      {AssetType::NeckAccessory, {{"NeckAttachment"}, {3, 3, 2}}},
      {AssetType::ShoulderAccessory, {{"NeckAttachment", "LeftCollarAttachment", "RightCollarAttachment"}, {7, 3, 3}}},
      {AssetType::FrontAccessory, {{"BodyFrontAttachment"}, {3, 3, 3}}},
      {AssetType::BackAccessory, {{"BodyBackAttachment"}, {10, 7, 4}}},
      {AssetType::WaistAccessory, {{"WaistBackAttachment"}, {4, 2, 5.5}, {0, 0, 0.25}}},
  };
}

engine::Properties solidProperties() {
  engine::Properties expected = {
      {"Anchored", false},     {"Tint", rgb(163, 162, 165)},  // medium stone grey
      {"CollisionGroup", 0.0}, {"PhysicalProperties", {}},   {"Elasticity", 0.5},
      {"Friction", 0.3},       {"LocalTransparency", 0.0},   {"Massless", false},
      {"Reflectance", 0.0},    {"RootPriority", 0.0},        {"RotationalVelocity", Vector3()},
      {"Transparency", 0.0},   {"Velocity", Vector3()},
  };
  for (const std::string face : {"Back", "Bottom", "Front", "Left", "Right", "Top"}) {
    expected[face + "SurfaceA"] = -0.5;
    expected[face + "SurfaceB"] = 0.5;
    expected[face + "SurfaceInput"] = "NoInput";
    expected[face + "Surface"] = "Smooth";
  }
  return expected;
}

}  // namespace

Constants::Constants()
    : MATERIAL_WHITELIST{"Plastic"},
      BANNED_CLASS_NAMES{"Script", "LocalScript", "ModuleScript", "Emitter", "Fire", "Smoke", "Sparkles"},
      BANNED_NAMES{// of the older figure's parts
                   "Torso", "Left Leg", "Right Leg", "Left Arm", "Right Arm",
                   // of the newer one's
                   "UpperTorso", "LowerTorso", "LeftUpperLeg", "LeftLowerLeg", "LeftFoot", "RightUpperLeg",
                   "RightLowerLeg", "RightFoot", "LeftUpperArm", "LeftLowerArm", "LeftHand", "RightUpperArm",
                   "RightLowerArm", "RightHand",
                   // of both
                   "Head", "HumanoidRootPart", "Humanoid"},
      ASSET_STATUS{"Unknown", "ReviewPending", "Moderated"},
      ASSET_TYPE_INFO(assetTypes()),
      PROPERTIES{{"Object", {{"Archivable", true}}},
                 {"Attachment", {{"Visible", false}}},
                 {"Mesh", {{"MeshKind", "File"}, {"Offset", Vector3()}, {"VertexTint", Vector3{1, 1, 1}}}},
                 {"Solid", solidProperties()},
                 {"Block", {{"Shape", "Block"}}}} {
  for (const char* const flag : {"UGCValidateProperties", "UGCValidateTags", "UGCValidateMeshBounds",
                                 "UGCValidateTextureSize", "UGCValidateHandleSize", "UGCHairV2"}) {
    engine::current().host().settings.define(flag, "false");
  }
}

const Constants& constants() { return engine::local<Constants>(); }

}  // namespace UGCValidation
