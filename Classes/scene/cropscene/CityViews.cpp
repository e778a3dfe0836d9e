/*
 * Keeps the city's code independent of the classes of screens, tutorial and quests. The opening
 * functions create a view and hand it to the popup controller, mostly through `show`. The others
 * translate the state of the tutorial or of the recommended quest into a building type or a plot.
 */
#include "Classes/scene/cropscene/CityViews.h"

#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/quests/QuestInfo.h"
#include "Classes/view/guide/NpcTalkView.h"
#include "Classes/view/popup/city/BuildListView.h"
#include "Classes/view/popup/city/BuildUpgradeView.h"
#include "Classes/view/popup/city/FunBuildView.h"
#include "Classes/view/popup/city/TileOpenView.h"
#include "Classes/view/popup/lord/research/ScienceListView.h"

namespace game::views {

namespace {
void show(PopupBaseView* dialog) { popups()->addPopupView(dialog); }
}

void openBuildList(int plot, int index) { show(BuildListView::create(plot, index)); }
void openUpgrade(int buildingId) { show(BuildUpgradeView::create(buildingId)); }
void openDetails(int buildingId) { show(FunBuildView::create(buildingId)); }
// Research is a page rather than a dialog, so it goes through `openPage` instead of `show`.
void openResearch(int academyId) { popups()->openPage(ScienceListView::create(academyId)); }

void openLand(int blockId) { show(TileOpenView::create(blockId)); }
void talk(const std::string& text) { show(NpcTalkView::create(text)); }
int buildingOfTutorial() { return guide()->getWillBuildItemId(); }

int buildingOfQuest() {
    const QuestInfo* quest = quests()->getRecommendQuest(false);
    // There may be no recommended quest; 0 then means that no building is highlighted.
    if (!quest) return 0;
    if (quest->id == "2200101") return FUN_BUILD_BARRACKS;
    return quest->id == "2400101" ? FUN_BUILD_COLLEGE : 0;
}

int plotOfQuest() {
    constexpr int firstOffered = 5;
    const QuestInfo* quest = quests()->getRecommendQuest(false);
    // `goal` is a plot only for quests of type `FreePlot`. With such a quest and a goal of 12 the
    // result is 12; with another type it is 5, whatever the goal.
    return quest && quest->goalType == QuestInfo::FreePlot ? quest->goal : firstOffered;
}

}
