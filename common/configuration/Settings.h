#pragma once

#include <string>
#include <string_view>

// The named settings of the whole system, for the host, the driver and tests: programs ask the getters of Features.h.
// data/settings.tsv declares every one with its kind and default; the host may have set another value before. A name
// that the table lacks, or of another kind, throws.
namespace settings {

bool isDeclared(std::string_view name);

bool flag(std::string_view name);
double number(std::string_view name);
long integer(std::string_view name);  // without its fraction; one warning and 0 for a value that is no number
std::string text(std::string_view name);

// Read on first use, then the same for the whole run.
bool flagAtStart(std::string_view name);
double numberAtStart(std::string_view name);
long integerAtStart(std::string_view name);
std::string textAtStart(std::string_view name);

// From outside, at any time; for an A/B test the user's variation. A Failure for a name that the table lacks.
void set(const std::string& name, std::string value);

}  // namespace settings
