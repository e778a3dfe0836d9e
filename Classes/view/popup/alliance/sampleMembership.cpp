#include "Classes/view/popup/alliance/sampleMembership.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/alliance.h"

namespace game::sampleMembership {

bool join() {
    // The request keeps its callback for as long as it is under way.
    static Weak<Callback> s_unanswered;
    if (s_unanswered) return false;
    if (data()->playerInfo.isInAlliance()) return true;
    s_unanswered = Callback::create([](Object*) {});
    request::joinAlliance(allianceId, s_unanswered);
    return false;
}

}
