/*
 * Looks up the function for a city request by its operation code, runs it and adds the player's
 * totals to the reply.
 */
#include "CityOperations.h"

#include <map>

#include "engine/device/Log.h"
#include "server/Answers.h"
#include "server/Refusal.h"
#include "server/Session.h"

namespace server {

namespace {
// Built on first use, because static `CityOperations` objects in other files may register before
// this file's statics exist.
std::map<int, CityOperations::Function>& table() {
    static std::map<int, CityOperations::Function> functions;
    return functions;
}

int modifyCity(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    const auto found = table().find(request.type());
    if (found == table().end()) {
        engine::log::warning("The local server has no answer to city operation %d", request.type());
        return NotNow;
    }
    const int result = found->second(session, request, reply);
    // Comes after the call, so that the totals include its changes.
    session.player().fillTotals(reply.mutable_money(), reply.mutable_res());
    return result;
}

const Answers<DceBaseModify, DseBaseModify> modifying(modifyCity);
}

CityOperations::CityOperations(std::initializer_list<int> codes, Function function) {
    // A code registered twice keeps the later function.
    for (const int code : codes) table()[code] = function;
}

}
