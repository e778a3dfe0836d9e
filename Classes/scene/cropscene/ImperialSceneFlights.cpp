/*
 * Sends icons and sparks from points on the map to the HUD, passes on the result of the harvest
 * skill and gives advice to an idle player. A harvest goes through `onFlyOutPut`, which adds one
 * `FlyCell` per icon to the HUD. Gains of power and experience pass from `flyBall` to
 * `onFlyTroopParticle` and on to `playFlyTroopParticle`, which posts a message when the sparks
 * arrive. Advice depends on `m_quietTicks`, which the city's timer raises and `onShowTalkView`
 * resets.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/effects/FlyCell.h"
#include "Classes/scene/cropscene/effects/GuideArrow.h"
#include "Classes/scene/cropscene/life/SoldierSquares.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/hud/resourceIcon.h"

// Icons that fly from the map to the main HUD, and the city's advice to the player.

namespace game {

namespace {
constexpr int fewestIcons = 2, mostIcons = 10, amountOfIcon = 100;
constexpr int frameCount = 8;
constexpr float iconPause = 0.2f;
constexpr int quietTime = 600;
constexpr const char* powerArrival = "msg.show.power.particle";
constexpr Color4F powerColors[] = {{1, 0.77f, 0, 1}, {1, 0.55f, 0, 1}, {1, 0.9f, 0, 1}};

/// The names of the sound and of the flying pictures for a harvest. `harvests` is indexed by resource code.
struct Harvest {
    const char *sound, *picture;
};
constexpr Harvest harvests[] = {{"harvest_wood", "Wood"}, {"harvest_farm", "Food"}, {"harvest_iron", "Iron"}, {"harvest_mithril", "Stone"}};

}

// Flight of harvested resources

void ImperialScene::onFlyOutPut(int buildingId, int amount, int type) {
    FunBuild* node = building(buildingId);
    if (!node) return;
    if (m_arrow->isVisible()) stopArrowClick();
    // A negative type leaves the choice of resource to the building. Its node is told the amount,
    // and its product gives the type. A building without a product ends up with -1 and leaves at
    // the range check.
    if (type < 0) {
        node->onFlyOutPut(amount);
        const auto product = productOf(node->getType());
        type = product ? static_cast<int>(*product) : -1;
    }
    // The entries of `harvests` stand in the order of the resource codes 0 to 3; another code
    // flies no icons. The HUD must exist, because it becomes the parent of the icons.
    if (type < 0 || type >= static_cast<int>(std::size(harvests)) || !UIComponent::exists()) return;
    const Harvest& harvest = harvests[type];
    playSound(harvest.sound);
    const Point from = getSceenPt(node->getCentre().x, node->getCentre().y);
    const Point to = resourceIcon(type)->convertToWorldSpaceAR({});
    // An amount of 50 gives 0 and is raised to 2 icons, 730 gives 7, and 5000 gives 50 and is cut
    // to 10.
    const int count = std::clamp(amount / amountOfIcon, fewestIcons, mostIcons);
    for (int i = 0; i < count; ++i)
        hud()->addChild(FlyCell::create(from, to, type, harvest.picture, frameCount, iconPause * static_cast<float>(i)), 1);
}

// Flight of sparks for gained power and experience

void ImperialScene::flyBall(int buildingId, int kind, bool) {
    if (const FunBuild* node = building(buildingId)) {
        const Point from = getSceenPt(node->getCentre().x, node->getCentre().y);
        onFlyTroopParticle(from.x, from.y, kind);
    }
}

void ImperialScene::flyJianBall(int buildingId, int, bool) {
    const FunBuild* node = building(buildingId);
    const FunBuildInfo* info = node ? node->getInfo() : nullptr;
    // Negative power sends the power sparks alone, without those for experience.
    if (info) flyBall(buildingId, info->power < 0 ? FlyPower : FlyBoth);
}

void ImperialScene::onPowerADD(Object*) { flyBall(buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE), FlyPower); }

void ImperialScene::onFlyTroopParticle(float x, float y, int kind) {
    const Size window = windowSize();
    // Each test excludes only the opposite kind, so `FlyBoth` passes both and starts two flights:
    // power to the top centre, experience to the top left corner.
    if (kind != FlyExperience) playFlyTroopParticle({x, y}, {window.width / 2, window.height - 80}, powerArrival);
    if (kind != FlyPower) playFlyTroopParticle({x, y}, {80, window.height - 80}, "msg.show.exp.particle");
}

void ImperialScene::playFlyTroopParticle(Point from, Point to, const std::string& arrival) {
    Node* sparks = Node::create();
    sparks->setPosition(from);
    for (int i = 1; i <= 3; ++i) {
        ParticleSystem* trail = ParticleController::createParticle("Collection_expF_" + std::to_string(i));
        // The particle names count from 1 and the colours from 0. Sparks for experience keep the
        // colours of their particle files.
        if (trail && arrival == powerArrival) trail->setStartColor(powerColors[i - 1]);
        sparks->addChild(trail);
    }
    // The message goes out after the flight of one second, so its listeners react when the sparks
    // arrive. The lambda copies `arrival`, because this method has returned long before.
    sparks->runAction(Sequence::create(EaseExponentialOut::create(MoveTo::create(1, to)),
                                       Callback::create([arrival](Object*) { post(arrival); }), RemoveSelf::create()));
    addChild(sparks);
}

// Effect of the harvest skill

void ImperialScene::scheduleHarvestEffect(float) { showHarvestEffect(nullptr); }

void ImperialScene::showHarvestEffect(Object*) {
    std::vector<std::string> parts;
    // The stored text is replaced as it is read, so that the next call does not start from the
    // same one. It needs exactly three parts, a building's id and a position: "413000005|800|600"
    // moves the view to (800, 600) and adds output for building 413000005.
    CCCommonUtils::splitString(std::exchange(data()->harvestSkillId, ""), "|", parts);
    if (parts.size() != 3) return;
    onMoveToPos(static_cast<float>(text::toInt(parts[1])), static_cast<float>(text::toInt(parts[2])), FocusCentre, 0.5f, 1, true);
    buildings()->addOutPut(text::toInt(parts[0]));
    post("msg_show_skill_harvest", String::create(parts[0]));
}

// Soldiers on the parade ground

void ImperialScene::onPlayMoveTroops() { post("msg_troops_change"); }

void ImperialScene::refreshSoldiers(Object*) { fillSoldierSquares(m_soldierNode); }

// Advice for a player who has been idle for a while

void ImperialScene::onShowTalkView(Object*) {
    // `onEnterFrame` adds one tick a second, so 600 ticks are ten minutes. The tutorial, an open
    // popup or a visible arrow holds the advice back without resetting the count.
    if (m_quietTicks < quietTime || guide()->isInTutorial() || popups()->getCurrViewCount() || m_arrow->isVisible()) return;
    const std::string tip = buildings()->getTalkTips();
    if (tip.empty()) return;
    // The count restarts only when there is a tip to show; after an empty one, the next call asks
    // again.
    m_quietTicks = 0;
    views::talk(tip);
}

}
