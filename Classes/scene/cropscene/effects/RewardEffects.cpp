/*
 * Holds three independent reward animations. Two of them rain or throw resource pictures, take
 * their look and sound from a table by type, start in `onEnter` and remove themselves. The third
 * shows gained experience and power, stays hidden until `onShowInfo` is called, and can be shown
 * again with new values.
 */
#include "Classes/scene/cropscene/effects/RewardEffects.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/hud/resourceIcon.h"
#include "engine/skeleton/Skeleton.h"

namespace game {

namespace {
struct Look {
    const char *name, *sound;
};
// The keys are the accepted types. Type 4 has no entry here, so `DropRdCCB` refuses it, while the
// table below accepts it and lacks 5.
const std::map<int, Look> s_rains{{0, {"wood", "ui_woodreward"}},
                                  {1, {"food", "ui_foodreward"}},
                                  {2, {"Iron", "harvest_iron"}},
                                  {3, {"Stone", "harvest_mithril"}},
                                  {5, {"ActivitiesCoin", "ui_reward"}}};
const std::map<int, Look> s_wishes{{0, {"The-fountain_icon1.png", "harvest_wood"}},
                                   {1, {"The-fountain_icon2.png", "harvest_farm"}},
                                   {2, {"The-fountain_icon3.png", "harvest_iron"}},
                                   {3, {"The-fountain_icon4.png", "harvest_mithril"}},
                                   {4, {"ui_steel.png", "harvest_mithril"}}};
constexpr int heapRows = 7;
// Each multiplier belongs to the group of `m_dropNodes` with the same index, so both must keep the
// same order and length.
constexpr int multipliers[] = {1, 2, 5, 10};
constexpr float fallHeight = 600, rainSeconds = 3, gainShift = 30;

Action* later(float seconds, Action* action) { return Sequence::create(DelayTime::create(seconds), action); }

// The callback keeps the bare pointer and uses it 0.2 s later, so `name` must outlive the wait, as
// the literals in the tables do.
Action* soundSoon(const char* name) {
    return later(0.2f, Callback::create([name](Object*) { playSound(name); }));
}

// Builds a triangle whose rows get wider towards the bottom. Each row begins 40 further left, half
// the spacing of 80, which keeps it centred. Row 1 has one piece at x 300 and row 7 runs from 60
// to 540, each before the random shift of up to 40.
Point placeInHeap(int row, int number) {
    const int x = 340 - 40 * row + 80 * number + CCMathUtils::getRandomInt(0, 40), y = 90 - 10 * row + CCMathUtils::getRandomInt(0, 40);
    return {static_cast<float>(x), static_cast<float>(y)};
}
}

// Falling resources (`DropRdCCB`)

DropRdCCB* DropRdCCB::create(int type) { return initialised(new DropRdCCB, type); }

bool DropRdCCB::init(int type) {
    m_type = type;
    // `onEnter` and `drop` read the table with `at`, which throws on a missing key, so unknown
    // types have to fail here.
    return s_rains.count(type);
}

void DropRdCCB::onEnter() {
    CCAniNode::onEnter();
    std::vector<Action*> steps;
    // The seven rows make 28 pieces. Each is followed by a pause of 0 or 0.1 s, so the pauses add
    // up to at most 2.8 s and the last piece drops before `rainSeconds` is over.
    for (int row = 1; row <= heapRows; ++row) {
        for (int number = 0; number < row; ++number) {
            steps.push_back(Callback::create([this, place = placeInHeap(row, number)](Object*) { drop(place); }));
            steps.push_back(DelayTime::create(0.1f * static_cast<float>(CCMathUtils::getRandomInt(0, 1))));
        }
    }
    runAction(Sequence::createWithList(steps));
    runAction(soundSoon(s_rains.at(m_type).sound));
    runAction(later(rainSeconds, RemoveSelf::create()));
}

void DropRdCCB::drop(Point place) {
    SkeletonNode* piece = SkeletonNode::createWithFile("Skeleton/World/DropRdCCB.json", "Vek_Imperial/Vek_Imperial_30.atlas");
    if (!piece) return;
    // The node itself stays 600 above its place in the heap, so the way down has to come from the
    // skeleton's animation.
    piece->setPosition(place + Point(0, fallHeight));
    addChild(piece);
    piece->setAnimation(0, s_rains.at(m_type).name, false);
}

// Resources from the wishing well (`DropSacrificeAnim`)

DropSacrificeAnim* DropSacrificeAnim::create(int type, int multiplier) { return initialised(new DropSacrificeAnim, type, multiplier); }

bool DropSacrificeAnim::init(int type, int multiplier) {
    // Loading the layout must come before the loop below, which needs the lists of drop nodes that
    // `bindLayout` connects.
    if (!s_wishes.count(type) || !CCBLoadFile("Sacrifice", this, this)) return false;
    m_type = type;
    m_multiplier = multiplier;
    // A multiplier outside the list, such as 3, still gives a valid node, but one without icons.
    if (!std::count(std::begin(multipliers), std::end(multipliers), multiplier)) return true;
    // The groups add up: a multiplier of 5 fills the groups for 1, 2 and 5 and leaves the one for
    // 10 empty.
    for (std::size_t group = 0; group < std::size(multipliers) && multipliers[group] <= multiplier; ++group) {
        for (const auto& place : m_dropNodes[group]) {
            m_icons.emplace_back(CCLoadSprite::createSprite(s_wishes.at(type).name));
            m_icons.back()->setScale(0.5f);
            place->addChild(m_icons.back());
        }
    }
    return true;
}

void DropSacrificeAnim::bindLayout(LayoutBinder& layout) {
    layout.list("m_dropNode10_1_", m_dropNodes[0]).list("m_dropNode10_2_", m_dropNodes[1]);
    layout.list("m_dropNode10_5_", m_dropNodes[2]).list("m_dropNode10_10_", m_dropNodes[3]);
}

void DropSacrificeAnim::onEnter() {
    CCAniNode::onEnter();
    getAnimationManager()->setAnimationCompletedCallback(this, &DropSacrificeAnim::flyAway);
    getAnimationManager()->runAnimationsForSequenceNamed("x" + std::to_string(m_multiplier));
    runAction(soundSoon(s_wishes.at(m_type).sound));
}

// Runs when the layout animation is complete. The icons fly to the counter of their resource, or
// fade where they are if there is no such counter.
void DropSacrificeAnim::flyAway() {
    const Node* counter = resourceIcon(m_type);
    // Captures the type by value, so the callback does not depend on this object.
    const auto pulse = [type = m_type](Object*) {
        if (UIComponent::exists()) hud()->playIconByType(type);
    };
    float seconds = 0;
    for (const auto& icon : m_icons) {
        // The flight times grow evenly up to 0.5 s. Five icons start together but take 0.1, 0.2,
        // 0.3, 0.4 and 0.5 s, so they arrive one after another.
        seconds += 0.5f / static_cast<float>(m_icons.size());
        if (!counter) {
            icon->runAction(later(0.25f, FadeOut::create(0.25f)));
            continue;
        }
        // `MoveTo` works in the coordinates of the icon's parent, and the icons have different
        // parents, so the target is converted for each.
        const Point target = icon->getParent()->convertToNodeSpace(counter->convertToWorldSpaceAR({}));
        icon->runAction(later(0.25f, Sequence::create(MoveTo::create(seconds, target), FadeOut::create(0.2f), Callback::create(pulse))));
    }
    // The last icon needs 0.25 + 0.5 + 0.2 = 0.95 s to fly and fade, or 0.5 s if it fades in
    // place. An earlier removal would cut this off.
    runAction(later(counter ? 1 : 0.5f, RemoveSelf::create()));
}

// Experience and power of a finished building (`FlyCBuildView`)

FlyCBuildView* FlyCBuildView::create() { return initialised(new FlyCBuildView); }

bool FlyCBuildView::init() {
    if (!CCBLoadFile("FlyCBuildView", this, this)) return false;
    m_expName->setString(lang(texts::experience));
    m_powerName->setString(lang(texts::power));
    setVisible(false);
    return true;
}

void FlyCBuildView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_expItemNode, m_expName, m_expValue, m_powerItemNode, m_powerName, m_powerValue, m_particleNode);
}

void FlyCBuildView::onShowInfo(int exp, int power) {
    // Two gains stand 30 to either side of the middle, experience at 30 and power at -30. A single
    // gain stays at 0.
    const float shift = exp > 0 && power > 0 ? gainShift : 0;
    m_expItemNode->setVisible(exp > 0);
    m_expItemNode->setPositionX(shift);
    m_expValue->setString("+" + CC_CMDITOA(exp));
    m_powerItemNode->setVisible(power > 0);
    m_powerItemNode->setPositionX(-shift);
    m_powerValue->setString("+" + CC_CMDITOA(power));
    setVisible(true);
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
    // Clears the dust of an earlier call, which would otherwise pile up with the new clouds.
    m_particleNode->removeAllChildren();
    scheduleOnce(&FlyCBuildView::raiseDust, 0.4f);
}

void FlyCBuildView::raiseDust(float) {
    constexpr int clouds = 8;
    for (int i = 1; i <= clouds; ++i) m_particleNode->addChild(ParticleController::createParticle("Construction_" + std::to_string(i)));
}

}
