#include "engine/inspection/AssetInspector.h"

#include "engine/Tasks.h"

namespace engine {

namespace {

template <class Data>
const Data& read(const std::map<std::string, Data>& assets, const std::string& reference) {
  const auto found = assets.find(reference);
  if (found == assets.end()) throw Failure("There is no such asset: \"" + reference + "\"");
  return found->second;
}

}  // namespace

Promise<std::vector<Vector3>> AssetInspector::vertices(std::string reference, bool isAsync) {
  if (isAsync) co_await nextFrame();
  co_return read(meshes, reference).vertices;
}

Promise<int> AssetInspector::triangles(std::string reference, bool isAsync) {
  if (isAsync) co_await nextFrame();
  co_return read(meshes, reference).triangles;
}

Promise<TextureSize> AssetInspector::textureSize(std::string reference, bool isAsync) {
  if (isAsync) co_await nextFrame();
  co_return read(textures, reference);
}

}  // namespace engine
