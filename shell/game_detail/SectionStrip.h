#pragma once

#include <map>
#include <string>
#include <vector>

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"

namespace shell {

struct StripSection {
  std::string key;
  const char* title = nullptr;  // null: it has none
  double width = 0, before = 52;
  vuxel::Element content = {};  // below the title, 578 high
  bool operator==(const StripSection&) const = default;
};

struct SectionStripProps {
  std::vector<StripSection> sections = {};
  bool isFar = false;  // it shows its second half
  Callback<void(bool)> onFar = {};
  bool operator==(const SectionStripProps&) const = default;
};

// Sections side by side, twice as wide as the screen. It tells in which half the gamepad is.
class SectionStrip : public vuxel::Component<SectionStripProps> {
  void init() override;
  void didUpdate(const Props&, const vuxel::NoState&) override { follow(); }
  vuxel::Element render() override;
  void follow() const;

  struct Place {
    ObjectRef frame = ObjectRef::slot();
    double end = 0;
  };
  std::map<std::string, Place> _places;  // by the section's key
  vello::Animated _far{motions::SCREEN};
};

}  // namespace shell
