#include "base/Error.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <memory>

namespace {

thread_local EscapedErrors::Listener escapedListener = nullptr;

struct Owned {
  std::exception_ptr error;
  std::string whose;
};
thread_local Owned lastOwned;  // on its way to whoever reports it

}  // namespace

std::string messageOf(const std::exception_ptr& error) {
  try {
    if (error) std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
  }
  return "unknown error";
}

std::string typeName(const std::type_info& type) {
  const std::unique_ptr<char, decltype(&std::free)> words(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                          &std::free);
  std::string name = words ? words.get() : type.name();
  constexpr std::string_view NOWHERE = "(anonymous namespace)::";
  for (std::size_t at = name.find(NOWHERE); at != std::string::npos; at = name.find(NOWHERE)) {
    name.erase(at, NOWHERE.size());
  }
  return name;
}

void EscapedErrors::belongsTo(const std::string& whose) noexcept {
  const std::exception_ptr error = std::current_exception();
  if (lastOwned.error != error) lastOwned = {error, whose};
}

void EscapedErrors::report(const std::exception_ptr& error) noexcept {
  try {
    const Owned owned = std::exchange(lastOwned, {});
    const std::string whose = owned.error == error ? owned.whose : "";
    if (escapedListener) return escapedListener(error, whose);
    std::fprintf(stderr, "%s%s\n", messageOf(error).c_str(), whose.empty() ? "" : (" (" + whose + ")").c_str());
  } catch (...) {
    std::fputs("an error listener failed\n", stderr);
  }
}

EscapedErrors::Listener EscapedErrors::listen(Listener listener) { return std::exchange(escapedListener, listener); }
