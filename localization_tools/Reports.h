#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace localization_tools {

struct TableSummary;
struct PatchInfo;

// What the plug-in tells the platform's analytics, always with the user and the open game.
class Reports {
 public:
  explicit Reports(std::int64_t userId) : _userId(userId) {}

  void buttonPressed(const std::string& btnName, const std::string& status) const;
  void toolOpened() const;  // by its toolbar button
  void uploaded(const PatchInfo& patchInfo, const std::string& btnName) const;
  void downloaded(const TableSummary& table) const;

 private:
  using Fields = std::map<std::string, std::string>;
  void send(const std::string& event, Fields fields) const;

  std::int64_t _userId;
};

}  // namespace localization_tools
