#include "engine/Host.h"

namespace engine {
Host::Host(Engine& engine) : native(engine), screen(engine), device(refusals), players(engine), content(engine) {}
Screen::Screen(Engine&) {}
Storage::Storage(std::string) {}
Content::Content(Engine& engine) : _engine(engine) {}
Content::~Content() = default;
}  // namespace engine
