#include "Classes/receive/account/VersionReceive.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/request/session.h"
#include "DseVersion.pb.h"

namespace game {

static EnterReply<DseVersion> s_entry(&VersionReceive::handleResponse);

void VersionReceive::handleResponse(const DseVersion& reply) {
    GlobalData* data = GlobalData::shared();
    data->updateDownloadUrl = reply.downloadurl();
    data->updateZipUrl = reply.zipurl();
    data->updateType = reply.updatetype();
    data->xmlVersionCode = reply.xmlversioncode();
    data->serverVersion = reply.srvversion();
    request::initialState(CCCommonUtils::getLanguageMark(""));
}

}
