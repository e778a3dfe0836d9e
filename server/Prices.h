#pragma once

#include <cstdint>

#include "Classes/model/rules/prices.h"

/// The shared rules for prices, with the server's constants.
namespace server::prices {

/// Gold in place of so many seconds.
int time(std::int64_t seconds, rules::Waiting waiting);
/// Gold in place of so much of a resource.
int resource(int code, std::int64_t missing);
/// Gold in place of so many building items.
int items(std::int64_t missing);

}
