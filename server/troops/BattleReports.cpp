#include "engine/device/Files.h"
#include "engine/device/Json.h"
#include "server/Commands.h"

namespace server {

namespace {
/// Returns the same sample report for every battle.
std::string sampleReport(Session&, engine::Dictionary*) {
    return R"({"report": )" + engine::Json::quote(engine::Files::shared()->getString("battle/sample_4.json")) + "}";
}

const Command ofMail("fight.report", sampleReport);
const Command ofTrial("fight.test", sampleReport);
}

}
