#pragma once

#include <string>

#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct SaveOutfitPromptProps {  // from the store
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const SaveOutfitPromptProps&) const = default;
};

struct SaveOutfitPromptState {
  std::string name = {};
  bool operator==(const SaveOutfitPromptState&) const = default;
};

// Asks for the name under which what is worn shall be kept as a costume.
class SaveOutfitPrompt : public vuxel::Component<SaveOutfitPromptProps, SaveOutfitPromptState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void type(Object& box);
  Promise<Done> save();

  std::string _lastValid;
};

}  // namespace avatar
