#pragma once

#include <atomic>
#include <cstdint>

#include "Classes/model/rules/prices.h"

/// Prices in gold, from the rules that client and server share and the server's constants.
namespace server::prices {

/// Usually a player pays the price that the client has offered, even if it has risen a little since. Tests set this to be charged exactly
/// what the server has calculated.
extern std::atomic<bool> areExact;

/// Returns the gold that replaces this many seconds of waiting.
int time(std::int64_t seconds, rules::Waiting waiting);
/// Returns the gold that replaces the missing amount of a resource.
int resource(int code, std::int64_t missing);
/// Returns the gold that replaces missing building items.
int items(std::int64_t missing);

}
