#include "host/Window.h"

#include <SDL.h>

#include <chrono>
#include <thread>
#include <unordered_map>

#include "base/Error.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/painting/Painter.h"
#include "host/Display.h"
#include "host/InputMethod.h"
#include "host/console/GamepadKeys.h"

namespace host {

namespace {

// On a keyboard without Latin letters a shortcut's letter lies where other keyboards have it.
SDL_Keycode latin(const SDL_Keysym& key) {
  constexpr SDL_Keycode LATIN_END = 0x250;
  const bool isOther = key.sym >= LATIN_END && (key.sym & SDLK_SCANCODE_MASK) == 0;
  const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
  return isOther && isLetter ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

KeyCode keyOf(SDL_Keycode code) {
  static const std::unordered_map<SDL_Keycode, KeyCode> KEYS = {
      {SDLK_RETURN, KeyCode::Return}, {SDLK_KP_ENTER, KeyCode::Return}, {SDLK_BACKSPACE, KeyCode::Backspace},
      {SDLK_DELETE, KeyCode::Delete}, {SDLK_ESCAPE, KeyCode::Escape},   {SDLK_TAB, KeyCode::Tab},
      {SDLK_SPACE, KeyCode::Space},   {SDLK_LEFT, KeyCode::Left},       {SDLK_RIGHT, KeyCode::Right},
      {SDLK_UP, KeyCode::Up},         {SDLK_DOWN, KeyCode::Down},       {SDLK_HOME, KeyCode::Home},
      {SDLK_END, KeyCode::End},       {SDLK_PAGEUP, KeyCode::PageUp},   {SDLK_PAGEDOWN, KeyCode::PageDown},
      {SDLK_LSHIFT, KeyCode::Shift},  {SDLK_RSHIFT, KeyCode::Shift},    {SDLK_LCTRL, KeyCode::Control},
      {SDLK_RCTRL, KeyCode::Control}, {SDLK_LALT, KeyCode::Alt},        {SDLK_RALT, KeyCode::Alt},
      {SDLK_LGUI, KeyCode::Command},  {SDLK_RGUI, KeyCode::Command},
  };
  const auto step = [](KeyCode first, int distance) {
    return static_cast<KeyCode>(static_cast<int>(first) + distance);
  };
  if (code >= SDLK_a && code <= SDLK_z) return step(KeyCode::A, code - SDLK_a);
  if (code >= SDLK_0 && code <= SDLK_9) return step(KeyCode::Zero, code - SDLK_0);
  const auto found = KEYS.find(code);
  return found == KEYS.end() ? KeyCode::None : found->second;
}

KeyCode buttonOf(std::uint8_t button) {
  switch (button) {
    case SDL_CONTROLLER_BUTTON_A: return KeyCode::ButtonA;
    case SDL_CONTROLLER_BUTTON_B: return KeyCode::ButtonB;
    case SDL_CONTROLLER_BUTTON_X: return KeyCode::ButtonX;
    case SDL_CONTROLLER_BUTTON_Y: return KeyCode::ButtonY;
    case SDL_CONTROLLER_BUTTON_LEFTSHOULDER: return KeyCode::ButtonL1;
    case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER: return KeyCode::ButtonR1;
    case SDL_CONTROLLER_BUTTON_LEFTSTICK: return KeyCode::ButtonL3;
    case SDL_CONTROLLER_BUTTON_RIGHTSTICK: return KeyCode::ButtonR3;
    case SDL_CONTROLLER_BUTTON_START: return KeyCode::ButtonStart;
    case SDL_CONTROLLER_BUTTON_BACK: return KeyCode::ButtonSelect;
    case SDL_CONTROLLER_BUTTON_DPAD_UP: return KeyCode::DPadUp;
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN: return KeyCode::DPadDown;
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT: return KeyCode::DPadLeft;
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT: return KeyCode::DPadRight;
    default: return KeyCode::None;
  }
}

struct Gamepad {
  SDL_GameController* controller = nullptr;
  int number = 0;  // from 1, in order of connecting
  Vector2 sticks[2];
  bool triggers[2] = {false, false};
};

std::string problem(const char* what) { return std::string(what) + ": " + SDL_GetError(); }

}  // namespace

struct Window::State {
  State(Engine& owner, const Look& look) : engine(owner), scale(look.scale), television(look.television) {}
  ~State() {
    for (auto& [id, pad] : gamepads) SDL_GameControllerClose(pad.controller);
    display.reset();
    if (window) SDL_DestroyWindow(window);
    SDL_Quit();
  }

  Engine& engine;
  const bool isMobile = engine::isMobile(engine.host().device.kind);  // the mouse is a finger then
  const std::optional<double> scale;
  const std::optional<Vector2> television;
  GamepadKeys gamepadKeys{engine.input()};
  Vector2 stretched{1, 1};  // points of the screen for each of the window
  SDL_Window* window = nullptr;
  std::optional<Display> display;
  std::unordered_map<SDL_JoystickID, Gamepad> gamepads;
  std::unordered_map<SDL_FingerID, int> fingers;
  int lastContact = 0;
  Connection pointerChange;
  InputMethod inputMethod{engine};
  bool isClosed = false;
  bool isExposed = true;  // the window's own picture is lost
  std::chrono::steady_clock::time_point shownAt;

  void open(const Look& look) {
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) throw Failure("No display");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is no mouse
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that makes the window active counts
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0) throw Failure(problem("No display"));
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (driver == "offscreen" || driver == "dummy") throw Failure("No display");  // nobody would see it
    window = SDL_CreateWindow(look.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              static_cast<int>(look.size.x), static_cast<int>(look.size.y),
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) throw Failure(problem("No window"));
    SDL_SetWindowMinimumSize(window, static_cast<int>(look.smallest.x), static_cast<int>(look.smallest.y));
    display.emplace(window);
    SDL_StopTextInput();
    engine.host().clipboard.share(
        [] {
          const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
          return std::string(text ? text.get() : "");
        },
        [](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
    Live<PointerOverride>& pointer = engine.input().pointerOverride;
    const auto showPointer = [&pointer] {
      SDL_ShowCursor(pointer.get() == PointerOverride::Hidden ? SDL_DISABLE : SDL_ENABLE);
    };
    pointerChange = pointer.changed.connect(showPointer);
    showPointer();
    resize();
  }

  void resize() {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(window, &width, &height);
    engine::Screen& screen = engine.host().screen;
    if (television) {
      stretched = {television->x / std::max(width, 1), television->y / std::max(height, 1)};
      screen.scale.set(scale.value_or(1));
      return screen.viewport.set(*television);
    }
    screen.scale.set(scale.value_or(std::clamp(static_cast<double>(display->width()) / std::max(width, 1), 1.0, 3.0)));
    screen.viewport.set({static_cast<double>(width), static_cast<double>(height)});
  }

  // Points count from the layers' area.
  Vector2 place(double x, double y) const {
    return Vector2{x * stretched.x, y * stretched.y} - engine.layouter().area().min;
  }

  void queue(Input input) { engine.input().queue(input); }

  void handle(const SDL_Event& event) {
    switch (event.type) {
      case SDL_QUIT: isClosed = true; break;
      case SDL_WINDOWEVENT: handle(event.window); break;
      case SDL_MOUSEMOTION: handle(event.motion); break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: handle(event.button); break;
      case SDL_MOUSEWHEEL: handle(event.wheel); break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: handle(event.tfinger); break;
      case SDL_TEXTINPUT:
      case SDL_TEXTEDITING:
      case SDL_TEXTEDITING_EXT: inputMethod.take(event); break;
      case SDL_KEYDOWN:
      case SDL_KEYUP: handle(event.key); break;
      case SDL_CONTROLLERDEVICEADDED: connect(event.cdevice.which); break;
      case SDL_CONTROLLERDEVICEREMOVED: disconnect(event.cdevice.which); break;
      case SDL_CONTROLLERBUTTONDOWN:
      case SDL_CONTROLLERBUTTONUP:
        press(event.cbutton.which, buttonOf(event.cbutton.button), event.cbutton.state == SDL_PRESSED);
        break;
      case SDL_CONTROLLERAXISMOTION: handle(event.caxis); break;
      default: break;
    }
  }

  void handle(const SDL_WindowEvent& event) {
    const engine::App& app = engine.host().app;
    const auto tell = [this](const Signal<>& signal) { engine.arrive([&signal] { signal.fireGuarded(); }); };
    switch (event.event) {
      case SDL_WINDOWEVENT_SIZE_CHANGED:
      case SDL_WINDOWEVENT_DISPLAY_CHANGED: resize(); break;
      case SDL_WINDOWEVENT_SHOWN:
      case SDL_WINDOWEVENT_EXPOSED: isExposed = true; break;
      case SDL_WINDOWEVENT_FOCUS_GAINED: tell(app.focused); break;
      case SDL_WINDOWEVENT_FOCUS_LOST: inputMethod.keep(); break;
      case SDL_WINDOWEVENT_MINIMIZED: tell(app.suspended); break;
      case SDL_WINDOWEVENT_RESTORED:
        isExposed = true;
        tell(app.resumed);
        break;
      case SDL_WINDOWEVENT_LEAVE:
        if (!isMobile) queue({.kind = InputKind::PointerMove, .state = InputState::Change, .position = {-1e6, -1e6}});
        break;
      default: break;
    }
  }

  void handle(const SDL_MouseMotionEvent& event) {
    if (isMobile && (event.state & SDL_BUTTON_LMASK) == 0) return;  // a finger in the air
    queue({.kind = isMobile ? InputKind::Touch : InputKind::PointerMove,
           .state = InputState::Change,
           .position = place(event.x, event.y),
           .delta = {static_cast<double>(event.xrel), static_cast<double>(event.yrel)}});
  }

  void handle(const SDL_MouseButtonEvent& event) {
    if (event.button != SDL_BUTTON_LEFT && (event.button != SDL_BUTTON_RIGHT || isMobile)) return;
    const bool isDown = event.state == SDL_PRESSED;
    SDL_CaptureMouse(isDown ? SDL_TRUE : SDL_FALSE);  // a drag may leave the window
    if (isDown) inputMethod.keep();
    queue({.kind = isMobile                          ? InputKind::Touch
                   : event.button == SDL_BUTTON_LEFT ? InputKind::Mouse
                                                     : InputKind::RightMouse,
           .state = isDown ? InputState::Begin : InputState::End,
           .position = place(event.x, event.y)});
  }

  void handle(const SDL_MouseWheelEvent& event) {
    int x = 0;
    int y = 0;
    SDL_GetMouseState(&x, &y);
    const bool isSideways = (SDL_GetModState() & KMOD_SHIFT) != 0 && event.preciseX == 0;
    const Vector2 turn{-event.preciseX, event.preciseY};
    queue({.kind = InputKind::Wheel,
           .state = InputState::Change,
           .position = place(x, y),
           .delta = isSideways ? Vector2{turn.y, 0} : turn});
  }

  void handle(const SDL_TouchFingerEvent& event) {
    const Vector2 size = engine.host().screen.viewport.get();
    const bool isNew = event.type == SDL_FINGERDOWN;
    if (isNew) inputMethod.keep();
    if (isNew) fingers[event.fingerId] = ++lastContact;
    const auto contact = fingers.find(event.fingerId);
    if (contact == fingers.end()) return;
    const bool isEnd = event.type == SDL_FINGERUP;
    queue({.id = contact->second,
           .kind = InputKind::Touch,
           .state = isNew   ? InputState::Begin
                    : isEnd ? InputState::End
                            : InputState::Change,
           .position = Vector2{event.x * size.x, event.y * size.y} - engine.layouter().area().min,
           .delta = {event.dx * size.x, event.dy * size.y}});
    if (isEnd) fingers.erase(contact);
  }

  void handle(const SDL_KeyboardEvent& event) {
    inputMethod.keyComes(event);
    const bool isDown = event.state == SDL_PRESSED, isEscape = event.keysym.sym == SDLK_ESCAPE;
    if (event.keysym.sym == SDLK_AC_BACK || (isMobile && isEscape)) {
      if (isDown && event.repeat == 0) engine.input().queueBack();
      return;
    }
    // A desktop has no back button, but Escape leaves what it shows over a program.
    if (isEscape && isDown && engine.input().takesBack && engine.input().takesBack()) return;
    const KeyCode key = keyOf(latin(event.keysym));
    if (key == KeyCode::None) return;
    if (isMobile && key == KeyCode::Return &&
        engine.input().focusedBox()) {  // these keys stand for those on the screen
      if (isDown && event.repeat == 0) engine.input().queueReturnKey();
      return;
    }
    const InputState state = !isDown ? InputState::End : event.repeat ? InputState::Change : InputState::Begin;
    const Input input{.kind = InputKind::Key, .state = state, .key = key};
    if (!television || !gamepadKeys.take(input)) queue(input);
  }

  void connect(int device) {
    SDL_GameController* const controller = SDL_GameControllerOpen(device);
    if (!controller) return;
    int number = 1;
    while (std::any_of(gamepads.begin(), gamepads.end(), [&](const auto& pad) { return pad.second.number == number; }))
      ++number;
    const SDL_JoystickID id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller));
    gamepads[id] = {.controller = controller, .number = number};
    tellGamepads();
  }

  void disconnect(SDL_JoystickID id) {
    const auto pad = gamepads.find(id);
    if (pad == gamepads.end()) return;
    SDL_GameControllerClose(pad->second.controller);
    gamepads.erase(pad);
    tellGamepads();
  }

  void tellGamepads() {
    std::set<int> numbers;
    for (const auto& [id, pad] : gamepads) numbers.insert(pad.number);
    engine.arrive([this, numbers] { engine.input().gamepads.set(numbers); });
  }

  void press(SDL_JoystickID id, KeyCode button, bool isDown) {
    const auto pad = gamepads.find(id);
    if (pad == gamepads.end() || button == KeyCode::None) return;
    queue({.kind = InputKind::GamepadButton,
           .state = isDown ? InputState::Begin : InputState::End,
           .key = button,
           .gamepad = pad->second.number});
  }

  void handle(const SDL_ControllerAxisEvent& event) {
    constexpr double CENTRE = 0.15;  // sticks never rest at exactly 0
    const auto found = gamepads.find(event.which);
    if (found == gamepads.end()) return;
    Gamepad& pad = found->second;
    const double value = std::clamp(event.value / 32767.0, -1.0, 1.0);
    if (event.axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT || event.axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT) {
      const bool isRight = event.axis == SDL_CONTROLLER_AXIS_TRIGGERRIGHT;
      if (pad.triggers[isRight] == (value > 0.5)) return;
      pad.triggers[isRight] = value > 0.5;
      return press(event.which, isRight ? KeyCode::ButtonR2 : KeyCode::ButtonL2, pad.triggers[isRight]);
    }
    const bool isRight = event.axis == SDL_CONTROLLER_AXIS_RIGHTX || event.axis == SDL_CONTROLLER_AXIS_RIGHTY;
    const bool isAcross = event.axis == SDL_CONTROLLER_AXIS_LEFTX || event.axis == SDL_CONTROLLER_AXIS_RIGHTX;
    Vector2& stick = pad.sticks[isRight];
    const Vector2 before = std::hypot(stick.x, stick.y) < CENTRE ? Vector2() : stick;
    (isAcross ? stick.x : stick.y) = isAcross ? value : -value;  // up is above 0
    const Vector2 now = std::hypot(stick.x, stick.y) < CENTRE ? Vector2() : stick;
    if (before == now) return;
    queue({.kind = InputKind::Thumbstick,
           .state = before == Vector2() ? InputState::Begin
                    : now == Vector2()  ? InputState::End
                                        : InputState::Change,
           .position = now,
           .delta = now - before,
           .key = isRight ? KeyCode::Thumbstick2 : KeyCode::Thumbstick1,
           .gamepad = pad.number});
  }

  void show(engine::Painter& painter) {
    const engine::Bitmap& picture = painter.drawn();
    std::vector<engine::PixelRect> changes = painter.takeChanges();
    if (std::exchange(isExposed, false)) changes = {{0, 0, picture.width, picture.height}};
    if (!changes.empty()) display->show(picture, changes);
    pace();
  }

  // The display sets the pace, but not everywhere, and not while nothing is shown.
  void pace() {
    constexpr std::chrono::microseconds FRAME(16'667);
    const auto earliest = shownAt + (display->isSynchronised() ? FRAME / 4 : FRAME);
    if (std::chrono::steady_clock::now() < earliest) std::this_thread::sleep_until(shownAt + FRAME);
    shownAt = std::chrono::steady_clock::now();
  }
};

Window::Window(Engine& engine, const Look& look) : _state(std::make_unique<State>(engine, look)) { _state->open(look); }

Window::~Window() = default;

bool Window::handleEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) _state->handle(event);
  _state->inputMethod.follow(_state->stretched);
  return !_state->isClosed;
}

void Window::show() { _state->show(_state->engine.painter()); }

void Window::rest(double seconds) { SDL_WaitEventTimeout(nullptr, static_cast<int>(std::max(seconds, 0.0) * 1000)); }

}  // namespace host
