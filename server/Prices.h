#pragma once

#include <atomic>
#include <cstdint>

#include "Classes/model/rules/prices.h"

/// Prices in gold, from the rules that client and server share and the server's constants.
namespace server::prices {

/// Whether players pay exactly the price that the server has calculated; only tests set this. Otherwise they pay at most what the client
/// has offered, even if the price has risen a little since.
extern std::atomic<bool> areExact;

/// Returns the gold that replaces this many seconds of waiting.
int time(std::int64_t seconds, rules::Waiting waiting);
/// Returns the gold that replaces the missing amount of a resource.
int resource(int code, std::int64_t missing);
/// Returns the gold that replaces missing building items.
int items(std::int64_t missing);

}
