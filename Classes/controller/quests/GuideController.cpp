#include "Classes/controller/quests/GuideController.h"

namespace game {

GuideController* GuideController::share() {
    static Ref<GuideController> instance = adopt(new GuideController);
    return instance;
}

}
