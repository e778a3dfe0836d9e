#include "engine/device/Files.h"
#include "engine/device/Json.h"
#include "server/Commands.h"

namespace server {

namespace {
/// Every fight has the same report.
std::string sampleReport(Session&, engine::Dictionary*) {
    return R"({"report": )" + engine::Json::quote(engine::Files::shared()->getString("battle/sample_4.json")) + "}";
}

const Command ofMail("fight.report", sampleReport);
const Command ofTrial("fight.test", sampleReport);
}

}
