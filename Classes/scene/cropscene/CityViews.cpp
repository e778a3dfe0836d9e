#include "Classes/scene/cropscene/CityViews.h"

#include "Classes/app/ViewTable.h"
#include "Classes/app/notBuilt.h"

namespace game::views {

void openBuildList(int) { notBuilt("BuildListView"); }
void openUpgrade(int) { notBuilt("BuildUpgradeView"); }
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
