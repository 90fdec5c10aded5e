#pragma once

#include <functional>
#include <optional>

#include "engine/Rig.h"
#include "site/Site.h"
#include "upload_validation/UGCValidation.h"

// A hat that may be uploaded, and all that decides about it. Tests change one thing.
struct Upload {
  using Object = engine::InspectedObject;
  using Reasons = std::vector<std::string>;

  explicit Upload(std::map<std::string, std::string> settings = {})
      : rig({.settings = std::move(settings), .site = site.responder()}) {
    assets.meshes["kvrassetid://11"] = {{{-1, 0, -1}, {1, 1, 1}}, 4000};
    assets.textures["https://www.kivora.example/asset?id=12"] = {256, 256};
  }

  Object& handle() { return hat.children[0]; }
  Object& attachment() { return handle().children[0]; }
  Object& mesh() { return handle().children[1]; }
  engine::MeshData& meshData() { return assets.meshes.begin()->second; }
  void turnOn(const std::string& flag) { rig.host().settings.set(flag, "true"); }

  std::vector<Shared<Object>> selection() const { return {engine::inspected(hat, "World.Shop")}; }

  // As both forms say, which must agree.
  Reasons validate(bool noModeration = false) {
    std::optional<UGCValidation::Validation> blocking;
    std::vector<UGCValidation::Validation> async;
    UGCValidation::validate(selection(), type, noModeration).andThen([&](const auto& result) { blocking = result; });
    UGCValidation::validateAsync(
        selection(), type,
        [&](bool success, const Reasons& reasons) {
          async.push_back({success, reasons});
        },
        noModeration);
    rig.advance(16, 0.1);
    if (!blocking || async != std::vector{*blocking}) return {"the two forms differ"};
    if (blocking->success != blocking->reasons.empty()) return {"success with reasons, or a failure without"};
    return blocking->reasons;
  }

  site::Site site;
  Rig rig;
  engine::AssetInspector& assets = rig.host().assetInspector;
  AssetType type = AssetType::Hat;
  Object hat{
      "Accessory",
      "TopHat",
      {},
      {},
      {{"Block",
        "Handle",
        {{"Extent", Vector3{2, 1, 2}}},
        {},
        {{"Attachment", "HatAttachment"},
         {"Mesh",
          "Mesh",
          {{"MeshContent", "kvrassetid://11"}, {"TextureContent", "https://www.kivora.example/asset?id=12"}}}}}}};
};
