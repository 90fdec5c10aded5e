#include <gtest/gtest.h>

#include "base/Error.h"

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  // An error that escapes while nobody listens is a fault of the test that runs.
  EscapedErrors::listen([](const std::exception_ptr& error, const std::string& whose) {
    ADD_FAILURE() << messageOf(error) << "\n" << whose;
  });
  return RUN_ALL_TESTS();
}
