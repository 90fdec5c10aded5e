/*
 * Answers questions about text with empty values: sizes are {0, 0} and text blocks are null, so a
 * caller has to check a block before using it. nextCluster() and previousCluster() give 0 for any
 * position, so they carry no loop forward.
 */
#include "engine/TextEngine.h"

namespace engine {
struct TextEngine::State {};
TextEngine::TextEngine(Engine&) {}
TextEngine::~TextEngine() = default;
Vector2 TextEngine::measure(std::string_view, const FontFace&, double, double) { return {}; }
std::shared_ptr<const TextBlock> TextEngine::layOut(const TextRequest&) { return {}; }
std::shared_ptr<const TextBlock> TextEngine::blockOf(const Object&) { return {}; }
Vector2 TextEngine::fittingSize(const Object&, double) { return {}; }
Value TextEngine::read(const Object&, AttributeId) { return {}; }
void TextEngine::attributeChanged(Object&, AttributeId) {}
std::string TextEngine::fontFile(int) const { return {}; }
Vector2 measure(std::string_view, const FontFace&, double, double) { return {}; }
std::size_t nextCluster(std::string_view, std::size_t) { return 0; }
std::size_t previousCluster(std::string_view, std::size_t) { return 0; }
}  // namespace engine
