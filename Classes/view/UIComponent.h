#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The main HUD: resources, gold, power, level, queues, quest and chat line, buttons, and the popups' title bar.
class UIComponent : public Layer {
public:
    /// Made at the first call.
    static UIComponent* getInstance();
    /// Without making one.
    static bool exists();
    static void purgeData();

    void showPopupViewByType(int mode);
    void doUIMove(bool in);
    void doUIHide();
    void setPopupTitleName(const std::string& title, const std::string& subtitle = "");
    void setReturnPopEnable(bool enable);
    void resetQuestPrompt();
    void updateGold(int gold);
    /// Level, experience and power anew.
    void setUserData();
    /// The builders' slots, while the city shows.
    void updateBuildState(bool /*show*/) {}
    /// Something has flown to this resource's icon.
    void playIconByType(int /*resourceType*/) {}
    /// A spark where the player tapped.
    void onClickEffShow(Point /*point*/) {}
};

}
