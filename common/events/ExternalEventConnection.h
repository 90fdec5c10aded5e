#pragma once

#include <utility>

#include "packages/vuxel/Component.h"

template <class... Args>
struct EventConnectionProps {
  Signal<Args...>* event = nullptr;
  Callback<void(Args...)> callback = {};
  vuxel::Element child = {};
  bool operator==(const EventConnectionProps&) const = default;
};

template <class... Args>
class EventConnection : public vuxel::Component<EventConnectionProps<Args...>> {
  vuxel::Element render() override { return this->props.child; }
  void didMount() override { connect(); }
  void didUpdate(const EventConnectionProps<Args...>& previous, const vuxel::NoState&) override {
    if (previous.event != this->props.event || previous.callback != this->props.callback) connect();
  }
  void willUnmount() override { _connection.disconnect(); }

  void connect() {
    _connection = this->props.event->connect([callback = this->props.callback](Args... args) { callback(args...); });
  }

  Connection _connection;
};

// Hears an event for as long as it stands in the picture, and draws its child. A component that listens all its life
// calls `listen` in `init` instead.
template <class... Args>
vuxel::Element ExternalEventConnection(Signal<Args...>& event, std::type_identity_t<Callback<void(Args...)>> callback,
                                       vuxel::Element child = {}) {
  return vuxel::make<EventConnection<Args...>>(
      {.event = &event, .callback = std::move(callback), .child = std::move(child)});
}
