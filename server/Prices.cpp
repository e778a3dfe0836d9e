/*
 * Feeds the server's constants into the shared price rules, which do the calculating.
 */
#include "Prices.h"

#include "server/Constants.h"
#include "server/Tables.h"

namespace server {

namespace {
std::vector<std::string> listIn(int number) { return split(constantText("resource_cost", number), '|'); }
}

std::atomic<bool> prices::areExact{false};

int prices::time(std::int64_t seconds, rules::Waiting waiting) {
    return rules::goldForTime(seconds, waiting, [](int number) { return constant("cd_gold", number); });
}

int prices::resource(int code, std::int64_t missing) {
    // Codes 0 to 3 find their weights in constants 1 to 4, so code 2 reads constant 3. Code 4,
    // silver, has the weight 0.
    const double weight = code < 4 ? constant("resource_cost", code + 1) : 0;
    return rules::goldForResource(missing, weight, listIn(5), listIn(6));
}

int prices::items(std::int64_t missing) { return rules::goldBySteps(missing, listIn(7), listIn(8)); }

}
