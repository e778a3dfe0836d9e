/*
 * Registers views of marches and fills the shared world, enemy and building data behind them. Each
 * function writes its samples first and then creates the view, which gets an id rather than the
 * march itself. Times are relative to the present, so the samples are equally far along at every
 * opening. The attacks of `watchtower()` serve three entries.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/view/hud/BuildQueueView.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"
#include "Classes/view/popup/world/march/TroopInfoPanel.h"
#include "Classes/view/popup/world/watchtower/EnemyInfoMoreView.h"
#include "Classes/view/popup/world/watchtower/NewEnemyInfoMoreView.h"
#include "Classes/view/popup/world/watchtower/WatchtowerView.h"
#include "Classes/view/popup/world/worldScreens.h"

// View table entries with marches of the player and of his enemies.

namespace game {

using namespace worldScreens;

namespace {
Node* ownMarch() {
    constexpr int wayTime = 600;
    const int home = WorldController::getIndexByPoint(world()->cityPoint), time = static_cast<int>(world()->getTime());
    // The key and `uuid` must agree, because the panel gets only the `uuid`. Another opening
    // writes to the same key and starts the march anew.
    MarchInfo& march = world()->marches["900"];
    march.uuid = "900";
    march.o = player().name;
    march.oType = MarchInfo::Own;
    march.marchTag = world()->getMarchTag();
    march.sp = home;
    march.dp = home + 9;
    march.st = time;
    march.et = time + wayTime;
    march.mt = wayTime;
    return TroopInfoPanel::create(march.uuid);
}

/// Shows a march of half an hour, of which a third is over.
Node* marchToSpeedUp() {
    MarchInfo& march = world()->marches["sample"];
    march.uuid = "sample";
    march.st = static_cast<int>(world()->getTime()) - 600;
    march.et = march.st + 1800;
    return UseCDToolView::create(march.uuid);
}

/// Returns a node with one row for each of five kinds of march. The node is the first row, and the others are its children.
Node* listedMarches() {
    const struct {
        int type, state, target;
    } samples[] = {{MethodBattle, MarchInfo::Out, CityTile},
                   {MethodScout, MarchInfo::Back, CityTile},
                   {MethodGather, MarchInfo::AtTarget, ResourceFieldTile},
                   {MethodOccupy, MarchInfo::AtTarget, CampTile},
                   {MethodReinforce, MarchInfo::AtTarget, CityTile}};
    Node* first = nullptr;
    Point place;
    for (const auto& sample : samples) {
        // The type makes the id different for each row. The queue is looked up by this id below,
        // so the march must be in the world before the row is created.
        const std::string uuid = "sample" + std::to_string(sample.type);
        Array* rows = Array::create();
        rows->addObject(rowOf({{"uuid", uuid}, {"oType", 0}, {"mType", sample.type}, {"sType", sample.state}, {"tType", sample.target}}));
        // Each march lasts 1500 seconds, of which 900 are over.
        fill(rows->dictAt(0), {{"st", now() - 900}, {"et", now() + 600}, {"sdt", now() - 900}, {"q", 5000}, {"spd", 100000}});
        world()->initMarchInfo(rows);
        Node* row = BuildQueueView::create("", queues()->getMarchQueueQid(uuid));
        row->setPosition(place);
        // Rows go downwards from the origin: with a height of 80 they would lie at 0, -80, -160
        // and so on. The first row stays at the origin, so the same steps serve for the others as
        // its children.
        place.y -= row->getContentSize().height;
        if (first)
            first->addChild(row);
        else
            first = row;
    }
    // The samples were added to the world's own marches, so they have to be taken out again when
    // the node is cleaned up.
    first->setCleanFunction([] { world()->removeOwnMarches(); });
    return first;
}

/// Adds sample attacks with all details, and returns the id of the watchtower that shows them.
int watchtower() {
    // Without this, every opening would add two more attacks to those before.
    EnemyInfoController::getInstance()->enemies.clear();
    for (const int type : {MethodBattle, MethodRally}) {
        EnemyInfo enemy(rowOf({{"uid", 901 + type},
                               {"name", "Aldric"},
                               {"abbr", "OAK"},
                               {"pic", "g026"},
                               {"type", type},
                               {"level", 7},
                               {"arrivalTime", now() + 500}}));
        // Both attacks arrive in 500 seconds. The battle march takes 800, so it left 300 seconds
        // ago, while the rally takes 300 and leaves only in 200 seconds.
        enemy.marchTime = type == MethodRally ? 300 : 800;
        enemy.defType = CityTile;
        enemy.attPoint = enemy.defPoint = WorldController::throneIndex;
        enemy.attPointText = enemy.defPointText = enemy.pointText = " x:501, y:1000";
        enemy.soldiers = {{107000, 1200}, {107100, 300}, {107200, 450}};
        // The total must match the soldiers above: 1200 + 300 + 450 = 1950.
        enemy.totalTroops = 1950;
        EnemyInfoController::getInstance()->enemies.push_back(enemy);
    }
    // A negative result becomes 0. With id 0 no building is touched, but the attacks are still
    // listed and 0 goes on to the view.
    const int id = std::max(buildings()->getMaxLvBuildByType(FUN_BUILD_WATCHTOWER), 0);
    if (id) data()->buildingList[id].paras[1] = "1;2;3;4;5;6;7;8";
    return id;
}

const WorldViewEntry<TroopInfoPanel> s_march("TroopInfoPanel", &ownMarch, false, &showOnMap);
const ViewEntry<UseCDToolView> s_speedUp("UseCDToolView", &marchToSpeedUp);
const ViewEntry<BuildQueueView> s_rows("BuildQueueView", &listedMarches);
const ViewEntry<WatchtowerView> s_watchtower("WatchtowerView", [] { return WatchtowerView::create(watchtower()); });
const ViewEntry<EnemyInfoMoreView> s_enemy("EnemyInfoMoreView", [] { return EnemyInfoMoreView::create(0, watchtower()); });
// The id is that of the battle in `watchtower()`, where it is 901 plus the type. The two agree as
// long as `MethodBattle` is 0.
const ViewEntry<NewEnemyInfoMoreView> s_attack("NewEnemyInfoMoreView",
                                               [] { return NewEnemyInfoMoreView::create("901", watchtower(), MethodBattle); });
}

}
