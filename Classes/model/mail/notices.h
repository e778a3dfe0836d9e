#pragma once

#include <string>

#include "Classes/engine.h"

// Functions for system notices, which the client stores as dictionaries

namespace game::notices {

/// The values of "subtype".
enum Kind { Plain, WithCityLevel, ForPurchase, FromGameMaster, Simple, WithArguments, NewKing };

std::string titleOf(const Dictionary* notice);
/// Returns the text with this id. Its placeholders are replaced by the arguments: a number or the id of a text, and a number.
std::string filledText(const std::string& id, const Array* arguments);

}
