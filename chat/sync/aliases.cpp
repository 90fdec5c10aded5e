#include "base/Text.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

using AliasList = std::vector<std::pair<UserId, std::string>>;

std::vector<UserId> unknownAmong(const std::vector<UserId>& userIds, const kelta::State& state) {
  const Aliases aliases = state[slices::Aliases];
  if (aliases.hasEverErrored && flags::UniChatAliasConfig_GlobalErrorWillDisable()) return {};
  const bool forgivesErrors = !flags::UniChatAliasConfig_UserIdErrorWillDisable();
  std::vector<UserId> unknown;
  for (const UserId& id : userIds) {
    if (toNumber<std::int64_t>(id).value_or(0) > 0 && id != state[slices::LocalUserId] &&
        !aliases.byUserId.contains(id) && (forgivesErrors || !aliases.errorsByUserId.contains(id)))
      unknown.push_back(id);
  }
  return unknown;
}

Promise<AliasList> getTags(const Networking& networking, std::vector<UserId> userIds) {
  Json::List numbers;
  for (const UserId& id : userIds) numbers.emplace_back(toNumber<std::int64_t>(id));
  const HttpResponse response =
      co_await networking.request(Url().CONTACTS_URL + "v1/user/get-tags", "POST",
                                  {.postBody = Json::record({{"targetUserIds", std::move(numbers)}}).dump()});
  co_return recordsIn(response.responseBody, [](const Json& entry) {
    return std::pair(UserId(idIn(entry, "targetUserId")), entry["targetUserTag"].text().value_or(""));
  });
}

}  // namespace

Promise<Done> thunks::GetUnknownAliases(Session& session, std::vector<UserId> userIds) {
  if (!flags::isUniChatAliasesEnabled()) co_return Done{};
  const std::vector<UserId> unknown = unknownAmong(userIds, session.state());
  if (unknown.empty()) co_return Done{};
  try {
    const AliasList aliases = co_await getTags(session.networking, unknown);
    session.dispatch(actions::ReceivedAliases{aliases});
  } catch (const Failure&) {
    session.dispatch(actions::FailedToFetchAliases{unknown});
  }
  co_return Done{};
}

}  // namespace chat
