/*
 * Shows one research of the tree and keeps it current. The look has two layers: refreash sets what
 * follows from the level and the lock (icon, plates, level text) and ends in onEnterFrame, which
 * sets what can change at any moment (sparkle, upgrade mark, text colour). While the cell is on
 * stage, onEnterFrame runs once a second and refreash runs when a research finishes. The cell
 * keeps the type id, not the record, and looks the record up on each use. A tap hands over to the
 * dialog for the state of that research.
 */
#include "Classes/view/popup/lord/research/ScienceNewCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/research/SciencePopupViews.h"

namespace game {

namespace {
constexpr float iconSize = 110, steadyTap = 19, bob = 10;
constexpr int touchPriority = 3, iconTag = 121, attentionTag = 1006;
// A building requirement carries the level in its last three digits: a number that ends in 012
// asks for level 12.
constexpr int buildingLevels = 1000;
constexpr Color3 openName{121, 235, 255}, notBegun{255, 255, 255}, begun{192, 232, 110}, outOfReach{204, 40, 38};
}

std::string categoryPicture(int categoryId) {
    return categoryId == 229990 ? "technology_icon3.png" : categoryId == 229991 ? "technology_icon2.png" : "technology_icon1.png";
}

ScienceNewCell* ScienceNewCell::create(int typeId, float x, float y, int categoryId) {
    return initialised(new ScienceNewCell, typeId, x, y, categoryId);
}

bool ScienceNewCell::init(int typeId, float x, float y, int categoryId) {
    // The id is checked first because science() dereferences the result of the lookup without a
    // test, and the rest of the class relies on it.
    Node* root = data()->scienceInfo.find(typeId) && Node::init() ? CCBLoadFile("ScienceCellNewView", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    setPosition(x, y);
    m_typeId = typeId;
    m_categoryId = categoryId;
    // Read once, when the cell is created. Without an academy the level stays 0.
    const FunBuildInfo* academy = findBuilding(buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE));
    if (academy) m_academyLevel = academy->level;

    m_nameLabel->setFittingString(science().getName(), 18, Size(144, 0));
    showFrame(m_picbg, categoryPicture(categoryId));
    // Both moves have the same length in opposite directions, so the mark returns to its place
    // after each second and does not drift.
    m_levelUpFlg->runAction(
        RepeatForever::create(Sequence::create(MoveBy::create(0.5f, Point(0, bob)), MoveBy::create(0.5f, Point(0, -bob)))));
    const auto tapped = [this] { openDialog(); };
    TapArea::addTo(m_mainNode, tapped, steadyTap, touchPriority);
    refreash(nullptr);
    return true;
}

void ScienceNewCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_mainNode, m_particleNode, m_nameLabel, m_lvLabel, m_levelUpFlg, m_bg, m_nameBg, m_levelBg, m_picbg);
}

void ScienceNewCell::onEnter() {
    Node::onEnter();
    schedule(&ScienceNewCell::onEnterFrame, 1);
    news()->addObserver(this, &ScienceNewCell::refreash, "_science_research_finish");
}

void ScienceNewCell::onExit() {
    unschedule(&ScienceNewCell::onEnterFrame);
    news()->removeAllObservers(this);
    Node::onExit();
}

const ScienceItemInfo& ScienceNewCell::science() const { return *data()->scienceInfo.find(m_typeId); }

// Conditions matter only before the first level. From level 1 on, a research does not count as
// locked, whatever getCondition() returns.
bool ScienceNewCell::isLocked() const { return science().level < 1 && science().getCondition() > 0; }

bool ScienceNewCell::canStart() const {
    for (const ScienceItemInfo::Cost& cost : science().getCosts())
        if (!CCCommonUtils::isEnoughResourceByType(cost.resource, cost.amount)) return false;
    const std::vector<int> needs = numbersIn(science().buildingCondition, "|");
    return std::any_of(needs.begin(), needs.end(), [this](int need) { return need % buildingLevels <= m_academyLevel; });
}

// Called with null from init and with the finished type id as an observer.
void ScienceNewCell::refreash(Object* finished) {
    const bool isComplete = science().isAtMaximum(), isGray = isLocked();
    showIcon(m_picNode, std::to_string(m_typeId), iconSize, isGray)->setTag(iconTag);
    CCCommonUtils::setSpriteGray(m_picbg, isGray);
    m_picbg->setVisible(!isComplete);
    m_levelBg->setVisible(!isGray);
    m_lvLabel->setVisible(!isGray && !isComplete);
    m_lvLabel->setString(text::format("%d/%d", science().level, science().maxLevel));
    if (isComplete) {
        showPlates("technology_iconbg2_01.png", "technology_iconname_02.png", colours::complete);
        showFrame(m_levelBg, "talent_iconlevel_max.png");
    } else if (isGray) {
        showPlates("technology_iconbg1_02.png", "technology_iconname_03.png", colours::unavailable);
    } else {
        showPlates("technology_iconbg1_01.png", "technology_iconname_01.png", openName);
    }
    // Must come before the sparkle below: onEnterFrame removes the particles of a research that is
    // not running, so the reverse order would erase the effect at once. As it stands, the effect
    // lasts until the next tick, at most about a second.
    onEnterFrame(0);
    // The cast gives null for a null or foreign object, so a newly created cell does not
    // celebrate.
    const auto* type = dynamic_cast<Integer*>(finished);
    if (type && type->getValue() == m_typeId && !isComplete) sparkle(true);
}

void ScienceNewCell::showPlates(const char* background, const char* namePlate, Color3 nameColor) {
    showFrame(m_bg, background);
    showFrame(m_nameBg, namePlate);
    m_nameLabel->setColor(nameColor);
}

// Safe to repeat every second: particles are added only while the node has no children, so they do
// not pile up.
void ScienceNewCell::sparkle(bool on) {
    if (!on)
        m_particleNode->removeAllChildren();
    else if (!m_particleNode->getChildrenCount())
        addParticles(m_particleNode, "College_up_", 2);
}

void ScienceNewCell::onEnterFrame(float) {
    const bool isIdle = !science().isRunning() && !science().isAtMaximum() && !isLocked();
    const bool isPossible = isIdle && canStart();
    sparkle(science().isRunning());
    m_levelUpFlg->setVisible(isPossible);
    // Red marks only an idle research that cannot start yet. A locked one at level 0 is not idle
    // and stays white, and one that runs at level 3 is green even if resources are short.
    m_lvLabel->setColor(isIdle && !isPossible ? outOfReach : science().level > 0 ? begun : notBegun);
}

void ScienceNewCell::openDialog() {
    playTapSound();
    SciencePopupView::open(m_typeId, m_categoryId);
    post("guide_index_change", String::createWithFormat("SC2_%d", m_typeId));
}

void ScienceNewCell::setAttention() {
    // The frame removes itself after five blinks of 0.6 seconds, about 3 seconds in all. Until
    // then, further calls do nothing.
    if (getChildByTag(attentionTag)) return;
    NineSlice* frame = CCLoadSprite::createScale9Sprite("rect.png");
    frame->setContentSize(getContentSize());
    frame->setPosition(getContentSize().width / 2, getContentSize().height / 2);
    addChild(frame, 2, attentionTag);
    frame->runAction(
        Sequence::create(Repeat::create(Sequence::create(FadeIn::create(0.3f), FadeOut::create(0.3f)), 5), RemoveSelf::create()));
}

}
