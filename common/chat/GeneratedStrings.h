#pragma once

#include <optional>
#include <string_view>

// The chat's texts by id, in Spanish. Nothing for an unknown id.
std::optional<std::string_view> GeneratedStrings(std::string_view id, std::string_view locale);
