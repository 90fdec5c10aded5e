#pragma once

#include <string>
#include <string_view>

#include "common/localization/LocalizationContext.h"
#include "packages/vuxel/Element.h"

class Localization;

// Texts, and service<Localization>(), for everything below. It stays with the object that it was first given.
vuxel::Element LocalizationProvider(Localization& localization, vuxel::Children children);

// While rendering; a change of locale renders the readers again.
const Localization& localization();
std::string text(std::string_view key,
                 const TextArguments& arguments = {});  // "" and a muted error for a key without one
