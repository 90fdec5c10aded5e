#include "shell/pictures/slices.h"

#include "packages/kelta/handlers.h"
#include "shell/pictures/actions.h"

namespace shell {

const kelta::Slice<immo::Map<std::string, std::string>> slices::Pictures{
    "Pictures", {}, kelta::putEntry(&actions::SetPicture::key, &actions::SetPicture::address)};

}  // namespace shell
