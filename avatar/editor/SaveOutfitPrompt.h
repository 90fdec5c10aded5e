#pragma once

#include <string>

#include "base/Arguments.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct SaveOutfitArguments : Arguments {
  std::string placeholderText = {};
};

struct SaveOutfitPromptProps {
  std::string placeholderText = {};                      // with which the name begins
  RetrievalStatus status = RetrievalStatus::NotStarted;  // from the store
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
  void init() override;
  vuxel::Element render() override;
  void type(Object& box);
  Promise<Done> save();

  std::string _lastValid;
};

}  // namespace avatar
