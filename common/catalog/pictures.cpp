#include "common/catalog/pictures.h"

#include "base/Json.h"

std::string pictureOf(const ItemId& item, int size) {
  const char* const type = item.type == ItemType::Asset    ? "Asset"
                           : item.type == ItemType::Bundle ? "BundleThumbnail"
                                                           : "Outfit";
  const std::string length = std::to_string(size);
  return std::string("kvrthumb://type=") + type + "&id=" + encodeUri(item.id) + "&w=" + length + "&h=" + length;
}
