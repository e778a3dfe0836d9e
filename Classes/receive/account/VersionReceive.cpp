/*
 * Stores the version data of the DseVersion reply in the shared data, filters the update offer,
 * and then asks for the player's state.
 */
#include "Classes/receive/account/VersionReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/Settings.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/safeAddress.h"
#include "Classes/receive/account/InitDataParse.h"
#include "DseVersion.pb.h"

namespace game {

static ReplyEntry<DseVersion> s_entry(&VersionReceive::handleResponse);

void VersionReceive::handleResponse(const DseVersion& reply) {
    data()->updateDownloadUrl = reply.downloadurl();
    data()->updateZipUrl = reply.zipurl();
    data()->updateType = reply.updatetype();
    // Needs the address and type stored above, because it checks the first and may overwrite both.
    refuseForeignOffer();
    data()->xmlVersionCode = reply.xmlversioncode();
    data()->serverVersion = reply.srvversion();
    InitDataParse::ask();
}

void VersionReceive::refuseForeignOffer() {
    // Spaces separate the stores; if there is only one, find returns npos and substr below takes
    // the whole text.
    const std::string address = data()->updateDownloadUrl, stores = Settings::get("store");
    if (address.empty() || address == "null" || isBelow(address, stores)) return;
    log::warning("The package names no store at %s", address.c_str());
    // The buttons that lead to the store open this address, so set it to the first allowed store.
    data()->updateDownloadUrl = stores.substr(0, stores.find(' '));
    data()->updateType = 0;
}

}
