#pragma once

#include "shell/panels/ask.h"

namespace shell {

// Answered at the latest when nobody has it any more.
struct Question {
  Question(PanelContent what, std::optional<Resolver<std::optional<int>>> resolver)
      : content(std::move(what)), end(std::move(resolver)) {}
  Question(const Question&) = delete;
  Question& operator=(const Question&) = delete;
  ~Question();

  const PanelContent content;
  const std::optional<Resolver<std::optional<int>>> end;  // none: only its opener closes it
};

}  // namespace shell
