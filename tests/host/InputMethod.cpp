#include "host/InputMethod.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/input/Input.h"

namespace {

// Tells of `text` as a window does: "=word" was typed, "~word" is being composed, anything else is a key.
SDL_Event eventOf(const std::string& text) {
  SDL_Event event{};
  const std::string word = text.substr(1);
  if (text[0] == '=') {
    event.type = SDL_TEXTINPUT;
    word.copy(event.text.text, sizeof(event.text.text) - 1);
  } else if (text[0] == '~') {
    event.type = SDL_TEXTEDITING;
    word.copy(event.edit.text, sizeof(event.edit.text) - 1);
  } else {
    const bool hasControl = text.starts_with("Control+");
    event.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED};
    event.key.keysym.sym = SDL_GetKeyFromName(text.substr(hasControl ? 8 : 0).c_str());
    event.key.keysym.mod = hasControl ? KMOD_LCTRL : KMOD_NUM;
  }
  return event;
}

struct Desk {
  Desk() {
    create(Kind::ScreenLayer, {}, {box})->setParent(&rig.engine().root());
    rig.step();
    rig.focus(*box);
    method.follow({1, 1});
  }
  void handleEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
      if (event.type != SDL_KEYDOWN) {
        method.take(event);
        continue;
      }
      method.keyComes(event.key);
      if (event.key.keysym.sym != SDLK_RETURN) continue;
      rig.step();
      sent += box->get(Text) + "/";
      box->set(Text = "");
    }
  }
  std::string after(const std::vector<std::string>& events) {
    for (const std::string& text : events) {
      if (text == "frame" || text == "click") {
        handleEvents();
        text == "frame" ? method.follow({1, 1}) : method.keep();
      } else {
        SDL_Event event = eventOf(text);
        SDL_PushEvent(&event);
      }
    }
    handleEvents();
    rig.step();
    return sent + box->get(Text);
  }

  Rig rig;
  const ObjectRef box = create(Kind::TextBox, {Size = 100});
  host::InputMethod method{rig.engine()};
  std::string sent;
};

TEST(InputMethod, NothingThatSomebodyWritesIsLostOrDoubled) {
  struct Case {
    const char* what;
    std::vector<std::string> events;
    const char* text;  // behind what Return has sent
  };
  ASSERT_EQ(SDL_Init(SDL_INIT_EVENTS), 0);
  for (const Case& item : {
           Case{"letters", {"A", "=a", "B", "=b"}, "ab"},
           Case{"a word follows the key that ends it", {"~chao", "~chào", "Return", "=chào", "~"}, "chào/"},
           Case{"it is taken back first", {"~hao", "Return", "~", "~hào", "~", "=hào", "~"}, "hào/"},
           Case{"and follows a sign", {"~xin", "Space", "= ", "~", "~xin", "~", "=xin", "~", "~c"}, "xin c"},
           Case{"also one that takes Shift", {"~ơi", "Left Shift", "1", "=!", "~", "~ơi", "~", "=ơi", "~"}, "ơi!"},
           Case{"or lies on the keypad", {"~ơi", "Keypad 1", "=1", "~", "~ơi", "~", "=ơi", "~"}, "ơi1"},
           Case{"a long one comes in pieces", {"~a long", "Return", "=a ", "=long", "~", "~b"}, "a long/b"},
           Case{"it goes on behind a sign", {"~你好", "=，", "frame", "click", "~", "=你好", "~"}, "，你好"},
           Case{"its end may be told later", {"~chào", "=chào ", "frame", "~"}, "chào "},
           Case{"a click keeps it", {"~한", "click", "~", "=한", "~", "~글"}, "한글"},
           Case{"all pieces of it", {"~a long", "click", "~", "=a ", "=long", "A", "=a"}, "a longa"},
           Case{"and it may be written again", {"~a", "click", "~a", "=a"}, "aa"},
           Case{"the Control key ends it", {"~chào", "Left Ctrl", "=chào", "~"}, "chào"},
           Case{"or a shortcut, before the method has", {"~chào", "Control+C", "frame", "=chào", "~"}, "chào"},
           Case{"a shortcut types nothing", {"Control+A", "=ф", "A", "=ф"}, "ф"},
       }) {
    EXPECT_EQ(Desk().after(item.events), item.text) << item.what;
  }
  SDL_Quit();
}

}  // namespace
