#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/web/Web.h"

namespace engine {

// Prepared answers by method and address pattern, where "*" stands for anything. The newest that fits answers.
class WebScript {
 public:
  // Attempt by attempt, the last reply for all that follow. `times`: so many requests, then it is used up; 0: no end.
  void answer(std::string method, std::string pattern, std::vector<HttpReply> replies, int times = 0);
  // Answers that go once what it gives is called.
  std::function<void()> hold(std::string method, std::string pattern, HttpReply reply);

  std::optional<WebAnswer> operator()(const WebRequest& request);

 private:
  struct Rule {
    std::string method, pattern;
    std::vector<HttpReply> replies;
    int times = 0;
    std::function<void(std::function<void()>)> hold = {};
    int asked = 0;
  };
  std::vector<Rule> _rules;
};

}  // namespace engine
