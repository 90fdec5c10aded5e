#include "avatar/wardrobe/cardPicture.h"

#include "avatar/wardrobe/EditorRules.h"
#include "base/Json.h"
#include "common/catalog/pictures.h"
#include "common/http/Url.h"

namespace avatar {

std::string cardPicture(const ItemId& item) {
  constexpr int CARD = 150;
  if (runningEditor() == Editor::Redesigned || item.type == ItemType::Bundle) return pictureOf(item, CARD);
  const std::string& site = Url().WWW_URL;
  return item.type == ItemType::Asset
             ? site + "Thumbs/Asset.ashx?width=110&height=110&assetId=" + encodeUri(item.id)
             : site + "outfit-thumbnail/image?userOutfitId=" + encodeUri(item.id) + "&width=100&height=100&format=png";
}

}  // namespace avatar
