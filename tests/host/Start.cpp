#include "host/start.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <set>

#include "base/Folders.h"
#include "drawing/Bitmap.h"
#include "host/Options.h"
#include "host/Programs.h"

namespace {

TEST(Start, WithoutADisplayThePictureShowsTheGamesToo) {
  const std::filesystem::path state = std::filesystem::temp_directory_path() / "client-test";
  ::setenv("XDG_STATE_HOME", state.c_str(), 1);
  for (const char* const display : {"DISPLAY", "WAYLAND_DISPLAY"}) ::unsetenv(display);
  host::start(host::findProgram("app"), {});
  std::filesystem::remove_all(state);

  const auto picture = drawing::decodePng(readFile(builtFile("app.png")));
  ASSERT_TRUE(picture);
  for (const int left : {48, 218, 388, 558, 728}) {  // of the first games on Home, 158 wide
    std::set<std::uint32_t> colors;
    for (int x = 0; x < 158; ++x) colors.insert(picture->row(450)[left + x]);
    EXPECT_GT(colors.size(), 20u) << left;
  }
}

}  // namespace
