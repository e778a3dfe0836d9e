#include "Classes/controller/lord/GeneralManager.h"

#include "Classes/controller/account/LogOut.h"
#include "Classes/model/InitSteps.h"

namespace game {

namespace {
GeneralManager* s_instance = nullptr;

const PurgeAtLogOut s_purge([] {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
});

const EnterInitStep s_headPics(46, [](Dictionary* state) {
    const Array* ids = state->arrayForKey("headpic");
    for (unsigned i = 0; ids && i < ids->count(); ++i) GeneralManager::getInstance()->addHeadPicId(ids->intAt(i));
});
}

GeneralManager* GeneralManager::getInstance() {
    if (!s_instance) s_instance = new GeneralManager;
    return s_instance;
}

float GeneralManager::getValueByEffect(int effect) const {
    const auto found = effectValues.find(effect);
    return found == effectValues.end() ? 0 : found->second;
}

void GeneralManager::addHeadPicId(int id) {
    if (std::find(headPicIds.begin(), headPicIds.end(), id) == headPicIds.end()) headPicIds.push_back(id);
}

}
