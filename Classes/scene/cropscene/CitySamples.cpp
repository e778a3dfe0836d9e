/*
 * Enters parts of the city in the view table, so that each can be opened by name without the city.
 * The constants at the end pair a name with a function that creates the view. Views that need more
 * than a call of `create` have a helper function above, which prepares them with sample values.
 */
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/scene/cropscene/buildings/WallBuild.h"
#include "Classes/scene/cropscene/effects/HarvestSkillAni.h"
#include "Classes/scene/cropscene/effects/RewardEffects.h"
#include "Classes/scene/cropscene/life/Animal.h"
#include "Classes/scene/cropscene/life/MainCityArmy.h"
#include "Classes/scene/cropscene/life/TalkNoticeCell.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"

// Entries of the view table for the things of the city that its map does not show by itself.

namespace game {

namespace {
Node* tavernRing() {
    SpeBuildBtnsView* ring = SpeBuildBtnsView::create();
    if (ring) ring->doShow(SpeBuild::Tavern);
    return ring;
}

Node* talk() {
    TalkNoticeCell* bubble = TalkNoticeCell::create();
    // This node stands in for the person who speaks. It is not added to any parent and has only a
    // position.
    Node* speaker = Node::create();
    speaker->setPosition(280, 400);
    if (bubble) bubble->onShow(speaker);
    return bubble;
}

Node* gains() {
    FlyCBuildView* view = FlyCBuildView::create();
    if (view) view->onShowInfo(1200, 340);
    return view;
}

Node* formation() {
    constexpr int plot = 6, barracks = 423000000 + plot;
    Node* street = Node::create();
    // Moves the street so that the path's first point lies at (200, 100). If that point is (500,
    // 300), the street is placed at (−300, −200). The path must have at least one point.
    street->setPosition(Point(200, 100) - FunBuildController::soldierPath(plot).points.front());
    MainCityArmy* army = MainCityArmy::create(street, nullptr, barracks);
    if (!army) return nullptr;
    army->setContentSize(0, 0);
    // The army was created with this street but does not stand in it here. As a child of the army,
    // the street becomes part of the displayed tree and lives as long as the army does.
    army->addChild(street);
    return army;
}

// The table calls these functions without arguments, so a `create` that needs some is wrapped in a
// lambda. The constants are not used by name; constructing them makes the entries.
const EnterView<SpeBuild> s_places("SpeBuild", [] { return SpeBuild::create(SpeBuild::Tavern); });
const EnterView<SpeBuildBtnsView> s_ring("SpeBuildBtnsView", &tavernRing);
const EnterView<WallBuild> s_wall("WallBuild", &WallBuild::create);
const EnterView<Animal> s_animal("Animal", [] { return Animal::create(0, 1); });
const EnterView<MainCityArmy> s_formation("MainCityArmy", &formation);
const EnterView<TalkNoticeCell> s_talk("TalkNoticeCell", &talk);
const EnterView<DropRdCCB> s_rain("DropRdCCB", [] { return DropRdCCB::create(0); });
const EnterView<HarvestSkillAni> s_harvest("HarvestSkillAni", [] { return HarvestSkillAni::create(0); });
const EnterView<DropSacrificeAnim> s_wish("DropSacrificeAnim", [] { return DropSacrificeAnim::create(1, 10); });
const EnterView<FlyCBuildView> s_gains("FlyCBuildView", &gains);
}

}
