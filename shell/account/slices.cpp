#include "shell/account/slices.h"

#include "packages/kelta/handlers.h"
#include "shell/account/actions.h"

namespace shell {

const kelta::Slice<Gamer> slices::Gamer{"Gamer",
                                        {},
                                        [](shell::Gamer gamer, const actions::SetGamer& action) {
                                          gamer.gamertag = action.gamertag;
                                          gamer.platformId = action.platformId;
                                          return gamer;
                                        },
                                        kelta::put(&shell::Gamer::accountName, &actions::SetAccountName::name)};

}  // namespace shell
