#include "engine/Web.h"

namespace engine {
struct Web::State {};
Web::Web(Engine&) {}
Web::~Web() = default;
void Web::poll() {}
}  // namespace engine
