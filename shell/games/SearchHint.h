#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace shell {

struct SearchHintProps {
  std::string words = {};                                  // that the person can change
  Callback<void(const std::string& words)> onSearch = {};  // others, and not nothing
  Attributes attributes = {};
  bool operator==(const SearchHintProps&) const = default;
};

// X asks with the console's keyboard what game somebody looks for.
class SearchHint : public vuxel::Component<SearchHintProps> {
  vuxel::Element render() override;
  Promise<Done> ask(std::string title);
};

}  // namespace shell
