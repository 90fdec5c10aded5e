#pragma once

#include "localization_tools/embedded_table/EmbeddedTableInterface.h"
#include "packages/vuxel/Component.h"

namespace localization_tools {

struct EmbeddedTableSectionProps {
  bool operator==(const EmbeddedTableSectionProps&) const = default;
};

// Text capture, and export and import of the tables in the place.
class EmbeddedTableSection final : public vuxel::Component<EmbeddedTableSectionProps> {
  void init() override;
  vuxel::Element render() override;

  EmbeddedTableInterface _tables{userIdFromService};
};

}  // namespace localization_tools
