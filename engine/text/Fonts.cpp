#include "engine/text/Fonts.h"

#include <hb-ot.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <array>
#include <filesystem>

#include "base/Error.h"
#include "base/Folders.h"

namespace engine {

namespace {

struct Source {
  // An absolute path is used as it stands; any other name goes through `fontFile`.
  std::string_view file;
  unsigned face = 0;
};

constexpr std::string_view HAN_REGULAR = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";
constexpr std::string_view HAN_BOLD = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
constexpr std::string_view SYMBOLS = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
constexpr std::string_view EMOJI = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";

enum Number {
  Light,
  Regular,
  Italic,
  Semibold,
  Bold,
  Black,
  ThaiRegular,
  ThaiBold,
  HanRegular,
  // Each Han weight takes four numbers, one per `HanForms` value, in the order of that enum and of
  // the faces in `SOURCES`. Bold Korean is 12 + 1 = 13, which is face 1 of the bold file. A new
  // font has to go into both lists at the same place.
  HanBold = HanRegular + 4,
  Symbols = HanBold + 4,
  Emoji
};

// The faces of a Han file share their glyphs and differ in which of them stands for a character.
constexpr std::array<Source, 18> SOURCES = {{{"Montserrat_300Light.ttf"},
                                             {"Montserrat_400Regular.ttf"},
                                             {"Montserrat_400Regular_Italic.ttf"},
                                             {"Montserrat_600SemiBold.ttf"},
                                             {"Montserrat_700Bold.ttf"},
                                             {"Montserrat_900Black.ttf"},
                                             {"NotoSansThai_400Regular.ttf"},
                                             {"NotoSansThai_700Bold.ttf"},
                                             {HAN_REGULAR, 0},
                                             {HAN_REGULAR, 1},
                                             {HAN_REGULAR, 2},
                                             {HAN_REGULAR, 3},
                                             {HAN_BOLD, 0},
                                             {HAN_BOLD, 1},
                                             {HAN_BOLD, 2},
                                             {HAN_BOLD, 3},
                                             {SYMBOLS},
                                             {EMOJI}}};

bool isEmoji(std::u32string_view characters) {
  constexpr char32_t AS_TEXT = 0xFE0E;
  constexpr char32_t AS_PICTURE = 0xFE0F;
  // A request for the text form anywhere in the cluster outweighs the rest, so it is looked for
  // first.
  if (characters.find(AS_TEXT) != std::u32string_view::npos) return false;
  return std::ranges::any_of(characters, [](char32_t character) {
    return character == AS_PICTURE || u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_EMOJI_PRESENTATION);
  });
}

}  // namespace

HanForms hanFormsOf(std::string_view locale) {
  if (locale.starts_with("ja")) return HanForms::Japanese;
  if (locale.starts_with("ko")) return HanForms::Korean;
  const bool isTraditional =
      locale.starts_with("zh-tw") || locale.starts_with("zh-hk") || locale.starts_with("zh-hant");
  return isTraditional ? HanForms::Traditional : HanForms::Simplified;
}

Fonts::Fonts() : _open(SOURCES.size()) {}

int Fonts::find(const FontFace& face) {
  switch (face.weight) {
    case FontWeight::Light: return face.italic ? Italic : Light;
    // From here on the slant is dropped and the weight kept.
    case FontWeight::Semibold: return Semibold;
    case FontWeight::Bold: return Bold;
    case FontWeight::Black: return Black;
    default: return face.italic ? Italic : Regular;
  }
}

std::string Fonts::file(int font) {
  const std::string_view name = SOURCES.at(static_cast<std::size_t>(font)).file;
  return name.starts_with('/') ? std::string(name) : fontFile(name);
}

hb_font_t* Fonts::open(int font) {
  auto& opened = _open.at(static_cast<std::size_t>(font));
  if (!opened) {
    hb_blob_t* const blob = hb_blob_create_from_file_or_fail(file(font).c_str());
    if (!blob) throw Failure("Cannot read the font " + file(font));
    hb_face_t* const face = hb_face_create(blob, SOURCES[static_cast<std::size_t>(font)].face);
    // The font holds its own reference to the face and the face one to the blob, so the two
    // released below live on until `hb_font_destroy`.
    opened.reset(hb_font_create(face));
    hb_face_destroy(face);
    hb_blob_destroy(blob);
  }
  return opened.get();
}

bool Fonts::isInstalled(int font) {
  return _open.at(static_cast<std::size_t>(font)) || std::filesystem::exists(file(font));
}

bool Fonts::has(int font, char32_t character) {
  hb_codepoint_t glyph = 0;
  // Joiners and variation selectors draw nothing, so a font that lacks them is not passed over for
  // it.
  return u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
         hb_font_get_nominal_glyph(open(font), character, &glyph);
}

int Fonts::covering(std::u32string_view characters, int wanted, HanForms forms) {
  const bool isHeavy = wanted == Semibold || wanted == Bold || wanted == Black;
  const int han = (isHeavy ? HanBold : HanRegular) + static_cast<int>(forms);
  const int thai = isHeavy ? ThaiBold : ThaiRegular;
  const std::array usual = {wanted, thai, han, static_cast<int>(Symbols), static_cast<int>(Emoji)};
  const std::array coloured = {static_cast<int>(Emoji), wanted, thai, han, static_cast<int>(Symbols)};
  int second = NONE;
  for (const int font : isEmoji(characters) ? coloured : usual) {
    // Fonts from `HanRegular` on may be absent and are skipped, since opening one would throw. The
    // lower numbers are presumed to be there.
    if (font >= HanRegular && !isInstalled(font)) continue;
    if (std::ranges::all_of(characters, [&](char32_t character) { return has(font, character); })) return font;
    // Set only once, so the earliest font in the order wins. If none has even the first character,
    // the result is `NONE`.
    if (second == NONE && has(font, characters.front())) second = font;
  }
  return second;
}

}  // namespace engine
