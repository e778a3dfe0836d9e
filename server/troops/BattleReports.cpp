#include "engine/device/Files.h"
#include "server/Commands.h"
#include "server/JsonObject.h"

namespace server {

namespace {
/// Returns the same sample report for every battle.
std::string sampleReport(Session&, engine::Dictionary*) {
    return JsonObject{{"report", engine::Files::shared()->getString("battle/sample_4.json")}};
}

const Command ofMail("fight.report", sampleReport);
const Command ofTrial("fight.test", sampleReport);
}

}
