#pragma once

#include <string>
#include <vector>

#include "engine/inspection/InspectedObject.h"

namespace UGCValidation {

// What an object and those below it must be.
struct Schema {
  std::string ClassName;               // exactly this one; derived classes do not match
  std::vector<std::string> Name = {};  // one of them; empty: any
  std::vector<Schema> _children = {};  // each must match a child of the object
  bool _optional = false;              // this one need not
};

struct SchemaResult {
  bool success = false;
  std::string message = {};
};

// Every object must match an entry: those left over fail it too.
SchemaResult validateWithSchema(const Schema& schema, const engine::InspectedObject& instance);

}  // namespace UGCValidation
