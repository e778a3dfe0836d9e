/*
 * Requests the player's state and applies it piece by piece. `ask` sends the request, `parseData`
 * converts the answer and runs step 0 at once, and `update` runs one further step per frame until
 * step 48 is done. `s_running` keeps the object alive meanwhile, and `stop` releases it.
 */
#include "Classes/receive/account/InitDataParse.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/net/request/account.h"

namespace game {

namespace {
constexpr int stepCount = 49;
/// The `InitDataParse` that is applying a state, or null.
Ref<InitDataParse> s_running;
/// Number of requests for the state that have no answer yet.
int s_open = 0;
const PurgeAtLogOut s_purge(&InitDataParse::stop);
}

void InitDataParse::ask() {
    const bool isPlaying = scenes()->getCurrentSceneId() != SCENE_ID_LOADING;
    const Outcome wait = isPlaying ? Outcome().blocking() : Outcome();
    ++s_open;
    request::initialState(CCCommonUtils::getLanguageMark(""), Outcome().ending([] { --s_open; }).granted([wait] {
        if (s_running) s_running->m_wait = wait;
    }));
}

void InitDataParse::parseData(const DseInit& state) {
    stop();
    s_running = this;
    m_state = makeDictionary(state);
    update(0);
    scheduler()->scheduleUpdate(this, 0, false);
}

void InitDataParse::update(float) {
    // `stop` clears `s_running`, which may hold the last reference, so this one keeps the object
    // alive until the method returns.
    const Ref<InitDataParse> held(this);
    CCCommonUtils::initOperation(m_step++, m_state);
    if (m_step == stepCount && s_running == this) stop();
}

bool InitDataParse::isRunning() { return s_running; }

bool InitDataParse::isExpected() { return s_open || s_running; }

void InitDataParse::stop() {
    if (s_running) scheduler()->unscheduleAllForTarget(s_running);
    s_running = nullptr;
}

}
