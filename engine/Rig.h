#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Input.h"
#include "engine/web/Web.h"

// A fresh engine with its time, its devices and its web in hand; tests and the driver stand on it. Nothing is left when
// it goes. A test that does not read `unexpectedRequests` or `scriptErrors` fails when there were any.
class Rig {
 public:
  struct Options {
    Vector2 viewport{375, 667};
    double scale = 1;
    bool draws = false;                           // off: nothing is drawn until a picture is wanted
    std::map<std::string, std::string> settings;  // before the program starts
    engine::WebResponder site;                    // answers what the test does not
    bool hasNetwork = false;                      // real connections for the rest
  };
  Rig();
  explicit Rig(Options options);
  ~Rig();

  Engine& engine();
  engine::Host& host();

  void step(double dt = 1.0 / 60);
  void advance(double seconds, double dt = 1.0 / 60);
  void settle();                     // frames of 0 until nothing is due or dirty, at most 100
  void setWallTime(double seconds);  // since 1970
  void setZone(std::string name);
  void seed(std::uint64_t seed);  // of what is random

  // Pointer, keys and pads: queued, and handled by the next step. `tap` puts begin and end into one frame. Points count
  // from the top left corner of the layers' area.
  void tap(const Object& object);  // the middle of what is seen of it
  void tap(Vector2 point);
  void tapTwice(const Object& object, double pause);  // in seconds; the second one, too, where the object was at first
  int press(Vector2 point);                           // gives the contact
  void move(int contact, Vector2 point);
  void release(int contact);
  void hover(Vector2 point);
  void click(Vector2 point);
  void wheel(Vector2 point, Vector2 notches);  // up and left above 0
  void focus(Object& box);
  void type(std::string text);
  void key(KeyCode code);
  void key(KeyCode code, bool down);
  void returnKey();  // of the on-screen keyboard
  void back();
  void statusBarTap();
  void pad(KeyCode button, int gamepad = 1);
  void pad(KeyCode button, bool down, int gamepad);
  void stick(int side, Vector2 position, int gamepad = 1);  // side 1: left, 2: right

  // Gestures that take their time.
  void longPress(Vector2 point);
  void swipe(Vector2 from, Direction direction, int touches = 1);
  void drag(Vector2 from, Vector2 way, double seconds);
  // The content of a scrolling frame follows the finger by exactly this much, past the ends too, and is let go at this
  // speed in px/s, along the way. A Failure if it does not move.
  void drag(Object& frame, Vector2 way, double velocity = 0);

  // What the device and the host do, by name: set("screen.viewport", Json::List{800, 600}), fire("host.event", {"a",
  // "b", ""}). Handled by the next step. A Failure for what does not exist.
  void set(std::string_view value, const Json& to);
  void fire(std::string_view signal, const Json::List& arguments = {});

  // Web answers by method and address pattern ("*" stands for anything), the newest first; a list answers attempt by
  // attempt, its last for all that follow; `times`: so many requests, 0: without end.
  void answer(std::string method, std::string pattern, std::vector<HttpReply> replies, int times = 0);
  void answer(std::string method, std::string pattern, int status, std::string body);
  void fail(std::string method, std::string pattern, HttpProblem problem = HttpProblem::ConnectFail);
  std::function<void()> hold(std::string method, std::string pattern, HttpReply reply);  // call it to release
  const std::vector<engine::WebRequest>& requests() const;
  const std::vector<std::string>& unexpectedRequests() const;  // "GET https://..."

  // Reading.
  Object& find(std::string_view path) const;         // "Name" or "A/B" anywhere in the tree; throws for none
  ObjectRef findText(std::string_view shown) const;  // the frontmost object that shows exactly this
  ObjectRef objectAt(Vector2 point) const;           // the frontmost one
  struct Shown {
    ObjectRef object;
    std::string path, kind, text, image;
    bool isPlaceholder = false;  // the text stands where none has been typed
    Rect rect;                   // as drawn, but for rotation
    Rect seen;                   // the part that nothing cuts off
  };
  std::vector<Shown> dump() const;  // what can be seen, in drawing order; a password's text is left out
  const std::vector<std::string>& printed() const;
  const std::vector<std::string>& warnings() const;
  const std::vector<std::string>& scriptErrors() const;
  const std::vector<engine::AnalyticsService::Entry>& analytics() const;
  const std::vector<engine::NativeHost::Broadcast>& broadcasts() const;
  void picture(const std::filesystem::path& file);  // a relative one goes below build/.../pictures

 private:
  struct State;
  std::unique_ptr<State> _state;
  int _lastContact = 0;
  std::map<int, Vector2> _contacts;
  std::map<std::pair<int, int>, Vector2> _sticks;  // by gamepad and side
};
