#pragma once

#include <exception>
#include <source_location>
#include <stdexcept>
#include <string>
#include <typeinfo>

// A broken invariant or a bad argument. Where it was thrown comes along, for error reports.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message, std::source_location where = std::source_location::current())
      : std::runtime_error(message), _where(where) {}
  const std::source_location& where() const { return _where; }

 private:
  std::source_location _where;
};

// What the world refuses (a request, a file, a prompt), as opposed to a mistake in the program. Promises are rejected
// with it; one that nobody looks at is silent.
class Failure : public Error {
 public:
  using Error::Error;
};

// What an exception says; "unknown error" for one without words.
std::string messageOf(const std::exception_ptr& error);

std::string typeName(const std::type_info& type);  // as the sources write it

// Takes the errors that escape a handler, a timer or a task: whoever called it goes on. Without a listener they are
// printed.
class EscapedErrors {
 public:
  using Listener = void (*)(const std::exception_ptr& error, const std::string& whose);  // "": unknown
  static void report(const std::exception_ptr& error) noexcept;
  static Listener listen(Listener listener);  // gives the one before; one a thread

  // Whose the error is that is being caught and passed on. Who is named first keeps it.
  static void belongsTo(const std::string& whose) noexcept;
};

// Runs `work`; its error passes on, and is that of `whose()` when it is reported.
template <class Whose, class Work>
void inNameOf(Whose&& whose, Work&& work) {
  try {
    work();
  } catch (...) {
    EscapedErrors::belongsTo(whose());
    throw;
  }
}

// Runs `work`; what it throws is reported, not passed on.
template <class Work>
void guarded(Work&& work) noexcept {
  try {
    work();
  } catch (...) {
    EscapedErrors::report(std::current_exception());
  }
}
