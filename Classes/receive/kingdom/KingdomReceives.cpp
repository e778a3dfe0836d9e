/*
 * Converts the server's list of kingdoms into rows of name, id and "hot", and has the world
 * controller parse them. The screens are notified afterwards and receive the same dictionary, so
 * what they get includes anything the controller has changed in it.
 */
#include "Classes/receive/kingdom/KingdomReceives.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseRegionLst.pb.h"

namespace game {

static ReplyEntry<DseRegionLst> s_kingdoms(&RegionLstReceive::handleResponse);

void RegionLstReceive::handleResponse(const DseRegionLst& reply) {
    const auto decode = [](const ExRegion& kingdom, Dictionary* row) {
        fill(row, {{"name", kingdom.regionname()}, {"id", kingdom.regionid()}, {"hot", kingdom.hot()}});
    };
    Dictionary* list = rowOf({{"list", listOf(reply.region(), decode)}});
    world()->parseServerList(list);
    ReceiveUtil::tell("serverListBack", list);
}

}
