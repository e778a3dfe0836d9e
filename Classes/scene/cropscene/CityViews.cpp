#include "Classes/scene/cropscene/CityViews.h"

#include "Classes/app/ViewTable.h"
#include "Classes/app/notBuilt.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/BuildListView.h"
#include "Classes/view/popup/BuildUpgradeView.h"

namespace game::views {

void openBuildList(int plot) { PopupViewController::getInstance()->addPopupView(BuildListView::create(plot, 0)); }
void openUpgrade(int buildingId) { PopupViewController::getInstance()->addPopupView(BuildUpgradeView::create(buildingId)); }
void openDetails(int) { notBuilt("FunBuildView"); }
void openLand(int) { notBuilt("TileOpenView"); }
void talk(const std::string&) { notBuilt("NpcTalkView"); }
// Tutorial and quests are not there yet.
int buildingOfTutorial() { return 0; }
int buildingOfQuest() { return 0; }

void open(const std::string& name) {
    if (!ViewTable::open(name)) notBuilt(name);
}

}
