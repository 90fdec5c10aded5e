#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Input.h"
#include "engine/Object.h"
#include "engine/Web.h"

// A fresh engine with its time, its devices and its web in hand. Nothing is left when it goes. Tests and the driver stand on it.
class Rig {
 public:
  struct Options {
    Vector2 viewport{375, 667};
    double scale = 1;
    bool draws = false;                           // frames draw nothing until a picture is wanted
    std::map<std::string, std::string> settings;  // before the program starts
  };
  Rig();
  explicit Rig(Options options);
  ~Rig();

  Engine& engine();
  engine::Host& host();

  void step(double dt = 1.0 / 60);
  void advance(double seconds, double dt = 1.0 / 60);
  void settle();  // frames of 0 until nothing is due or dirty, at most 100

  // Pointer, keys and pads: queued, and handled by the next step. `tap` puts begin and end into one frame.
  void tap(const Object& object);
  void tap(Vector2 point);
  int press(Vector2 point);  // gives the contact
  void move(int contact, Vector2 point);
  void release(int contact);
  void hover(Vector2 point);
  void wheel(Vector2 point, Vector2 notches);
  void drag(const Object& frame, Vector2 delta, double velocity = 0);  // moves its canvas by exactly this much
  void focus(Object& box);
  void type(std::string text);
  void key(KeyCode code);
  void key(KeyCode code, bool down);
  void returnKey();
  void pad(KeyCode button, int gamepad = 1);
  void pad(KeyCode button, bool down, int gamepad);
  void stick(int side, Vector2 position, int gamepad = 1);

  // Web answers by method and address pattern ("*" stands for anything); a list answers attempt by attempt, its last for all that
  // follow. What nobody answers fails the test that asked `unexpectedRequests`.
  void answer(std::string method, std::string pattern, std::vector<HttpReply> replies);
  void answer(std::string method, std::string pattern, int status, std::string body);
  void fail(std::string method, std::string pattern, HttpProblem problem = HttpProblem::ConnectFail);
  std::function<void()> hold(std::string method, std::string pattern, HttpReply reply);  // call it to release
  const std::vector<engine::WebRequest>& requests() const;
  const std::vector<std::string>& unexpectedRequests() const;

  // Reading.
  Object& find(std::string_view path) const;  // throws for none
  ObjectRef findText(std::string_view shown) const;  // the frontmost object that shows exactly this
  struct Shown {
    ObjectRef object;
    std::string path, kind, text, image;
    Rect rect;
  };
  std::vector<Shown> dump() const;  // visible objects in drawing order
  const std::vector<std::string>& printed() const;
  const std::vector<std::string>& warnings() const;
  const std::vector<std::string>& scriptErrors() const;
  const std::vector<engine::AnalyticsService::Entry>& analytics() const;
  const std::vector<engine::NativeHost::Broadcast>& broadcasts() const;
  void picture(const std::string& file);

 private:
  struct State;
  std::unique_ptr<State> _state;
};
