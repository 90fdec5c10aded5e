#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "engine/Values.h"

namespace engine {

struct MeshData {
  std::vector<Vector3> vertices;  // in the mesh's own space
  int triangles = 0;
};
struct TextureSize {  // in pixels
  int x = 0, y = 0;
};

// What is inside an uploaded mesh or texture, by its content reference. A read may fail with a text. `isAsync`: it
// suspends only the task that waits for it; else it holds the caller, and the promise comes back settled.
class AssetInspector : public TaskOwner {
 public:
  Promise<std::vector<Vector3>> vertices(std::string reference, bool isAsync);
  Promise<int> triangles(std::string reference, bool isAsync);
  Promise<TextureSize> textureSize(std::string reference, bool isAsync);

  // The assets that there are.
  std::map<std::string, MeshData> meshes;
  std::map<std::string, TextureSize> textures;
};

}  // namespace engine
