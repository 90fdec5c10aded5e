#pragma once

#include <string>

#include "common/Ids.h"
#include "common/http/PerformFetch.h"
#include "common/session/Session.h"

class Networking;

inline std::string fetchKey(const char* name) { return name; }
template <class Id, class... Others>
std::string fetchKey(const char* name, const Id& id, const Others&...) {
  if constexpr (std::is_integral_v<Id>) {
    return name + std::to_string(id);
  } else if constexpr (std::is_enum_v<Id>) {
    return name + std::to_string(static_cast<int>(id));
  } else {
    return name + id;
  }
}

// A thunk that fetches something for the store, and whose progress can be asked for. Whoever asks while it is under way
// joins it. The first of its own arguments, an id, tells one fetch from another.
//
//   extern const Fetch<Done()> FetchSignUpBundles;                       // in namespace thunks
//   dispatch(thunks::FetchSignUpBundles, service<Networking>());         // in a component
//   props.status = thunks::FetchSignUpBundles.GetFetchingStatus(state);  // in its mapState
//
template <class Signature>
class Fetch;

template <class T, class... Args>
class Fetch<T(Args...)> {
 public:
  using Load = Promise<T> (*)(kelta::Store& store, const Networking& networking, Args... args);

  constexpr Fetch(const char* name, Load load) : _name(name), _load(load) {}

  Promise<T> operator()(kelta::Store& store, const Networking& networking, Args... args) const {
    return PerformFetch::Single<T>(store, fetchKey(_name, args...), [&store, &networking, load = _load, args...] {
      return load(store, networking, args...);
    });
  }

  template <class... Id>
  RetrievalStatus GetFetchingStatus(const kelta::State& state, const Id&... id) const {
    static_assert(sizeof...(Id) == (sizeof...(Args) > 0 ? 1 : 0), "The id tells which, if there is one");
    return PerformFetch::GetStatus(state, fetchKey(_name, id...));
  }

 private:
  const char* _name;
  Load _load;
};

// One that works for the user who is signed in, and ends with the log-out:
//
//   extern const Fetch<Done(Session&, ChannelId)> FetchChannelMessages;
//   thunks::FetchChannelMessages(service<Session>(), channelId);
//
template <class T, class... Args>
class Fetch<T(Session&, Args...)> {
 public:
  using Load = Promise<T> (*)(Session& session, Args... args);

  constexpr Fetch(const char* name, Load load) : _name(name), _load(load) {}

  Promise<T> operator()(Session& session, Args... args) const {
    return PerformFetch::Single<T>(session.store, fetchKey(_name, args...),
                                   [&session, load = _load, args...] { return load(session, args...); });
  }

  template <class... Id>
  RetrievalStatus GetFetchingStatus(const kelta::State& state, const Id&... id) const {
    static_assert(sizeof...(Id) == (sizeof...(Args) > 0 ? 1 : 0), "The id tells which, if there is one");
    return PerformFetch::GetStatus(state, fetchKey(_name, id...));
  }

 private:
  const char* _name;
  Load _load;
};
