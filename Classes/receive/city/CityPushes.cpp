/*
 * Feeds city notifications into the model and the building controller. The two pushes named in
 * s_entries carry resource amounts, which may bring training data of generals with them, and times
 * for the resource buildings. A third handler passes the "counter" of its push on as an event.
 */
#include "Classes/receive/city/CityPushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"

namespace game {

namespace {
const PushEntry s_entries[] = {{"push.city.refresh", &ResourcesPush::handleResponse},
                               {"resource.time.refresh", &ResBuildingsPush::handleResponse}};

void updateTrainedGenerals(const Array& rows) {
    for (Object* each : rows) {
        Dictionary* row = CCCommonUtils::castDict(each);
        // Only generals that the model already holds are updated; a row with an unknown id adds
        // nothing.
        const auto general = data()->generals.find(row->stringForKey("generalId"));
        if (general != data()->generals.end()) general->second->updateGeneralData(row, true);
    }
}
}

void ResourcesPush::handleResponse(Dictionary* resources) {
    if (!resources) return;
    // From here on, `resources` is the inner dictionary in both accepted forms, so "train" is also
    // looked up there.
    if (Dictionary* params = paramsOf(resources)) resources = params;
    data()->resourceInfo.setResourceData(resources);
    // Both "train" and its "gens" are optional. Without them the amounts are stored and the
    // generals stay as they are.
    const Dictionary* training = resources->dictForKey("train");
    if (const Array* generals = training ? training->arrayForKey("gens") : nullptr) updateTrainedGenerals(*generals);
}

void ResBuildingsPush::handleResponse(Dictionary* push) {
    if (Dictionary* params = paramsOf(push)) buildings()->refreshResTime(params);
}

void UpBuildingsPush::handleResponse(Dictionary* push) {
    if (const Dictionary* params = paramsOf(push)) post("city_resources_update", String::create(params->stringForKey("counter")));
}

}
