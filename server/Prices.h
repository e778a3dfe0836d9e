#pragma once

#include <atomic>
#include <cstdint>

#include "Classes/model/rules/prices.h"

/// The shared rules for prices, with the server's constants.
namespace server::prices {

/// Usually a player pays the price that the client has offered, even if it has risen a little since. Tests set this to be charged exactly
/// what the server has calculated.
extern std::atomic<bool> areExact;

/// Gold in place of so many seconds.
int time(std::int64_t seconds, rules::Waiting waiting);
/// Gold in place of so much of a resource.
int resource(int code, std::int64_t missing);
/// Gold in place of so many building items.
int items(std::int64_t missing);

}
