#include "CityOperations.h"

#include <map>
#include <set>

#include "engine/device/Log.h"
#include "server/Answers.h"
#include "server/Refusal.h"
#include "server/Session.h"

namespace server {

namespace {
std::map<int, CityOperations::Function>& table() {
    static std::map<int, CityOperations::Function> functions;
    return functions;
}

/// Not every answer tells the player's gold and resources.
void addTotals(const PlayerState& player, int code, DseBaseModify& reply) {
    static const std::set<int> withoutGold{4, 5, 6, 13, 21, 31, 35, 43, 64, 71}, withoutResources{4, 5, 6, 13, 17, 31, 32, 33, 34, 43, 64};
    player.fillTotals(reply.mutable_money(), reply.mutable_res());
    if (withoutGold.count(code)) reply.clear_money();
    if (withoutResources.count(code)) reply.clear_res();
}

int modifyCity(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    const auto found = table().find(request.type());
    if (found == table().end()) {
        engine::log::warning("The local server knows no city operation %d", request.type());
        return NotNow;
    }
    const int result = found->second(session, request, reply);
    addTotals(session.player(), request.type(), reply);
    return result;
}

const Answers<DceBaseModify, DseBaseModify> modifying(modifyCity);
}

CityOperations::CityOperations(std::initializer_list<int> codes, Function function) {
    for (const int code : codes) table()[code] = function;
}

}
