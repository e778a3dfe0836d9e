/*
 * Registers sample objects of the city map in the view table through the static array at the end,
 * which pairs each name with a function instead of a finished object. Objects that need another
 * call after creation, such as `doShow` or `onShow`, have a named function above the array. The
 * others are made directly by their own `create`.
 */
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/scene/cropscene/buildings/WallBuild.h"
#include "Classes/scene/cropscene/effects/HarvestSkillAni.h"
#include "Classes/scene/cropscene/effects/RewardEffects.h"
#include "Classes/scene/cropscene/life/Animal.h"
#include "Classes/scene/cropscene/life/MainCityArmy.h"
#include "Classes/scene/cropscene/life/TalkNoticeCell.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"
#include "player/samples/SampleEntry.h"

// View table entries for objects of the city map, each of them alone.

namespace game {

namespace {
Node* tavernRing() {
    SpeBuildBtnsView* ring = SpeBuildBtnsView::create();
    if (ring) ring->doShow(SpeBuild::Tavern);
    return ring;
}

Node* talk() {
    TalkNoticeCell* bubble = TalkNoticeCell::create();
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
    // Puts the first point of the path at (200, 100): if that point were (50, 30), the street
    // would go to (150, 70), and the two add up to (200, 100).
    street->setPosition(Point(200, 100) - FunBuildController::soldierPath(plot).points.front());
    MainCityArmy* army = MainCityArmy::create(street, nullptr, barracks);
    if (!army) return nullptr;
    army->setContentSize(0, 0);
    // The street becomes a child only here, because `create` needs it before the army exists.
    army->addChild(street);
    return army;
}

const SampleEntry s_entries[] = {
    {"SpeBuild", [] { return SpeBuild::create(SpeBuild::Tavern); }},
    {"SpeBuildBtnsView", &tavernRing},
    {"WallBuild", &WallBuild::create},
    {"Animal", [] { return Animal::create(0, 1); }},
    {"MainCityArmy", &formation},
    {"TalkNoticeCell", &talk},
    {"DropRdCCB", [] { return DropRdCCB::create(0); }},
    {"HarvestSkillAni", [] { return HarvestSkillAni::create(0); }},
    {"DropSacrificeAnim", [] { return DropSacrificeAnim::create(1, 10); }},
    {"FlyCBuildView", &gains},
};
}

}
