#include "base/Error.h"

#include <cstdio>

namespace {
thread_local EscapedErrors::Listener escapedListener = nullptr;
}

std::string messageOf(const std::exception_ptr& error) {
  try {
    if (error) std::rethrow_exception(error);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
  }
  return "unknown error";
}

void EscapedErrors::report(const std::exception_ptr& error) noexcept {
  try {
    if (escapedListener) return escapedListener(error);
    std::fprintf(stderr, "%s\n", messageOf(error).c_str());
  } catch (...) {
    std::fputs("an error listener failed\n", stderr);
  }
}

EscapedErrors::Listener EscapedErrors::listen(Listener listener) { return std::exchange(escapedListener, listener); }
