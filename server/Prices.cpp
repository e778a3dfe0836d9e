#include "Prices.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "server/Constants.h"
#include "server/Tables.h"

namespace server {

namespace {
/// Large amounts are cheaper: whole steps first, from the largest down, then a part of the smallest.
std::int64_t bySteps(std::int64_t amount, int stepsAt, int goldAt) {
    const auto steps = split(constantText("resource_cost", stepsAt), '|'), gold = split(constantText("resource_cost", goldAt), '|');
    std::int64_t sum = 0;
    for (size_t i = std::min(steps.size(), gold.size()); i-- > 0;) {
        const std::int64_t step = std::max(1, std::atoi(steps[i].c_str()));
        sum += amount / step * std::atoi(gold[i].c_str());
        amount %= step;
    }
    sum += std::int64_t(std::ceil(double(amount) * std::atoi(gold[0].c_str()) / std::atoi(steps[0].c_str())));
    return std::max<std::int64_t>(1, sum);
}
}

std::int64_t prices::time(std::int64_t seconds, Waiting waiting) {
    if (seconds <= 0) return 0;
    static constexpr int factorAt[] = {0, 4, 3, 5, 7, 6};
    const double secondsForOne = constant("cd_gold", 1) * std::pow(double(seconds) / 3600, constant("cd_gold", 2) / 100);
    return std::max<std::int64_t>(1, std::int64_t(constant("cd_gold", factorAt[int(waiting)]) * (double(seconds) / secondsForOne)));
}

std::int64_t prices::resource(int code, std::int64_t missing) {
    const double weight = code < 4 ? constant("resource_cost", code + 1) / 1000 : 0;
    return bySteps(std::int64_t(weight * double(missing)), 5, 6);
}

std::int64_t prices::items(std::int64_t missing) { return bySteps(missing, 7, 8); }

}
