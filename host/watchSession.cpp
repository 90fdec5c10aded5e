#include "host/watchSession.h"

#include "common/http/StatusCodes.h"
#include "common/http/Url.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Owner.h"
#include "engine/web/Web.h"

namespace host {

namespace {

class SessionWatch final : public Owner {
 public:
  SessionWatch(Engine& engine, std::function<void()> ended)
      : _web(engine.web()), _player(engine.host().players.local), _ended(std::move(ended)) {
    listen(_player.changed, [this] { tasks().end(); });  // what was asked about the last one
    listen(_web.answered, [this](const std::string& address, const HttpReply& reply) {
      if (reply.StatusCode == StatusCodes::UNAUTHORIZED && _web.isOwnHost(address)) run(ask());
    });
  }

 private:
  Promise<Done> ask() {
    const auto turn = _asking.enter();
    if (!turn || !_player.get() || _player.get()->id == "0") co_return Done{};
    const auto reply = co_await _web.reply({.Url = Url().API_URL + "users/account-info", .authenticated = true});
    if (reply->StatusCode != StatusCodes::UNAUTHORIZED) co_return Done{};
    _ended();
    co_await _player.changed;  // everything is refused until then
    co_return Done{};
  }

  engine::Web& _web;
  Live<std::optional<engine::LocalPlayer>>& _player;
  const std::function<void()> _ended;
  Busy _asking;
};

}  // namespace

std::shared_ptr<void> watchSession(Engine& engine, std::function<void()> ended) {
  return std::make_shared<SessionWatch>(engine, std::move(ended));
}

}  // namespace host
