/*
 * Shows buildings to choose from as entries on a strip that scrolls sideways, drawn as if on an
 * arc. Before each drawing, the list measures how far each entry is from the middle and lets
 * follow() adapt it. Entries count from the right and the strip's places from the left, so an
 * index that passes between the two goes through mirrored(). A choice comes from the strip or,
 * with `ByTap`, from a notification; both end in setCurrent(). Requirements are filled in only by
 * updateCondition(), so call it after creation and after each choice.
 */
#include "Classes/view/guiExt/ArcScrollViewVek.h"

#include <cmath>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/ScrollTableViewVek.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/city/UpgradeCell.h"

namespace game {

namespace {
// Neighbours stand 320 points from the middle, outside the strip's half width of 300. `lean` draws
// them back to 225.
constexpr float spacing = 320, radius = 600;
constexpr Size stripSize{600, 190};
constexpr float costGap = 8, costRoom = 556;
constexpr Color3 metColor{0, 255, 0}, unmetColor{255, 0, 0}, plainColor{166, 166, 166};
// Scale, brightness and opacity of the name at a distance of `spacing` or more. Nearer the middle,
// follow() blends them towards 1.
constexpr float smallest = 0.8f, darkest = 0.3f, palestName = 0.6f;
/// The distance in points by which the neighbours of the chosen entry are moved towards the middle, so that the window's edges do not cut
/// them off.
constexpr float lean = 95;
constexpr float longestTap = 10;
constexpr float largestPicture = 180, largestLock = 72, nameWidth = 200;
}

// Entry of the list (`ArcScrollCellVek`)

ArcScrollCellVek* ArcScrollCellVek::create(const ArcInfoVek& info) { return initialised(new ArcScrollCellVek, info); }

bool ArcScrollCellVek::init(const ArcInfoVek& info) {
    if (!Node::init() || !CCBLoadFile("ArcScrollCellNew", this, this)) return false;
    m_dataId = info.dataId;
    m_icon = CCLoadSprite::createSprite(info.picture);
    m_icon->setAnchorPoint(0.5f, 0);
    CCCommonUtils::setSpriteMaxSize(m_icon, largestPicture, true);
    m_buttonNode->addChild(m_icon);
    m_lock = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("build_lock.png"), largestLock);
    CCCommonUtils::setSpriteGray(m_lock, true);
    m_lock->setPosition(0, 60);
    m_buttonNode->addChild(m_lock);
    updateLock();
    m_buttonTxt->setFittingString(info.name, 22, Size(nameWidth, 0));
    return true;
}

void ArcScrollCellVek::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_buttonNode, m_buttonTxt, m_detailBtn, m_underBase, m_buildConditionTxt, m_resNode);
    layout.selector("onDetailClick", this, &ArcScrollCellVek::onDetailClick);
}

void ArcScrollCellVek::updateLock() {
    const bool isLocked = !FunBuildInfo(CCRapidXMLParser::getInstance()->getObjectByKey(text::toInt(m_dataId))).isUnLock();
    CCCommonUtils::setSpriteGray(m_icon, isLocked);
    m_lock->setVisible(isLocked);
}

void ArcScrollCellVek::clearCondition() {
    m_buildConditionTxt->setString("");
    m_resNode->removeAllChildren();
}

void ArcScrollCellVek::updateCondition(int plot) {
    clearCondition();
    const BuildingJob job = buildings()->constructionJob(text::toInt(m_dataId));
    showNeededBuilding(job);
    showCosts(job, plot);
}

void ArcScrollCellVek::showNeededBuilding(const BuildingJob& job) {
    // The early return also protects `back()` below, which needs a list that is not empty.
    if (job.buildings.empty()) {
        m_buildConditionTxt->setString(lang(texts::independent));
        m_buildConditionTxt->setColor(plainColor);
        return;
    }
    // Show only one required building: the first one that is missing, or the last one if none is.
    const auto obstacle = std::find_if(job.buildings.begin(), job.buildings.end(), [](const auto& need) { return need.missing() > 0; });
    const bool isMet = obstacle == job.buildings.end();
    const BuildingJob::Need& need = isMet ? job.buildings.back() : *obstacle;
    m_buildConditionTxt->setString(CCCommonUtils::getNameById(CC_ITOA(need.id)) + " " + lang(texts::levelPrefix) + CC_ITOA(need.needed));
    m_buildConditionTxt->setColor(isMet ? metColor : unmetColor);
}

void ArcScrollCellVek::showCosts(const BuildingJob& job, int plot) {
    // `x` is where the next cost starts. It ends one gap too far, which `width` takes off again.
    // Costs 695 points wide get the scale 556 / 695 = 0.8 and start at -278, so they fill 556
    // points around the middle.
    float x = 0;
    const auto addCosts = [&](int kind, const std::vector<BuildingJob::Need>& needs) {
        for (const BuildingJob::Need& need : needs) {
            Node* cost = UpgradeCell01::create(kind, need.id, need.needed, CC_ITOA(plot), false);
            if (!cost) continue;
            cost->setPosition(x, 0);
            x += cost->getContentSize().width + costGap;
            m_resNode->addChild(cost);
        }
    };
    addCosts(UpgradeCell::Resource, job.resources);
    addCosts(UpgradeCell::Item, job.items);
    // Centre the costs, and scale them down if they are too wide.
    const float width = x - costGap, scale = std::min(1.0f, costRoom / std::max(1.0f, width));
    m_resNode->setScale(scale);
    m_resNode->setPositionX(-width * scale / 2);
}

bool ArcScrollCellVek::holds(const Touch* touch) const { return isTouchInside(m_icon, touch) || isTouchInside(m_buttonTxt, touch); }

void ArcScrollCellVek::onDetailClick(Object*, ControlEvent) {
    popups()->addPopupView(TipsView::create(lang(CCCommonUtils::getPropById(m_dataId, "destip")), TextAlign::Center));
}

// Example: at 320 points, `far` is 1 and `sunk` is 600 - sqrt(360000 - 102400), about 92. The
// entry then sits 23 points lower, with scale 0.8 and a picture brightness of 76 out of 255.
void ArcScrollCellVek::follow(float distance) {
    const float far = std::min(1.0f, std::abs(distance) / spacing);
    // Beyond 600 points the root would be of a negative number, so it is held at 0.
    const float sunk = radius - std::sqrt(std::max(0.0f, radius * radius - distance * distance));
    const int light = static_cast<int>(255 * (1 - far * (1 - darkest)));
    setPositionY(-sunk / 4);
    // True below 160 points, half the spacing, so at most one entry of a swiped list shows its
    // button.
    m_detailBtn->setVisible(far < 0.5f);
    m_underBase->setVisible(far < 0.5f);
    // The sign is opposite to that of `distance`, so an entry on the right leans left. Only its
    // parts move: visit() measures the entry's own x, which must stay as it is.
    for (Node* part : {m_buttonNode.get(), static_cast<Node*>(m_buttonTxt.get())}) part->setPositionX(std::copysign(lean * far, -distance));
    m_buttonNode->setScale(1 - far * (1 - smallest));
    m_icon->setColor(Color3(light, light, light));
    m_buttonTxt->setOpacity(static_cast<int>(255 * (1 - far * (1 - palestName))));
}

// List on the arc (`ArcScrollViewVek`)

ArcScrollViewVek* ArcScrollViewVek::create(const std::vector<ArcInfoVek>& entries, int mode, int chosen, int plot) {
    return initialised(new ArcScrollViewVek, entries, mode, chosen, plot);
}

bool ArcScrollViewVek::init(const std::vector<ArcInfoVek>& entries, int mode, int chosen, int plot) {
    if (!Node::init()) return false;
    m_plot = plot;
    setContentSize(stripSize);
    setAnchorPoint(0.5f, 0);
    m_mode = mode;
    m_strip = ScrollTableViewVek::create(stripSize, spacing, static_cast<int>(entries.size()));
    m_strip->setTouchEnabled(mode != ByTap && entries.size() > 1);
    m_strip->setCallback([this] { setCurrent(mirrored(m_strip->getCurrent())); });
    addChild(m_strip);
    for (const ArcInfoVek& info : entries) {
        ArcScrollCellVek* cell = ArcScrollCellVek::create(info);
        if (!cell) return false;
        // `m_cells.size()` is still this entry's index, as the entry is added below. With three
        // entries, the first stands at 300 + 2 * 320 = 940 and the last at 300.
        cell->setPositionX(stripSize.width / 2 + spacing * static_cast<float>(entries.size() - 1 - m_cells.size()));
        m_strip->getContainer()->addChild(cell);
        m_cells.push_back(cell);
    }
    // Must follow the loop: while `m_cells` is empty, mirrored() turns every index from 0 up into
    // 0. The place is then read back, so that `m_current` matches where the strip really is.
    m_strip->jumpTo(mirrored(chosen));
    m_current = mirrored(m_strip->getCurrent());
    return true;
}

void ArcScrollViewVek::onEnter() {
    Node::onEnter();
    // `false` means that touches are not swallowed, so the strip can follow the same swipe.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 1, false);
    if (m_mode == ByTap) news()->addObserver(this, &ArcScrollViewVek::getMsgFun, "msg_arc_cell_click");
}

void ArcScrollViewVek::onExit() {
    news()->removeAllObservers(this);
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

// `m_current` is not set here. It follows when the strip reports its new place.
void ArcScrollViewVek::choose(int index) { m_strip->glideTo(mirrored(index)); }

void ArcScrollViewVek::moveOneCell(bool toTheLeft) { m_strip->moveOneCell(toTheLeft); }

void ArcScrollViewVek::updateCondition() {
    // Clears all entries, since the one chosen before may still show its requirements.
    for (ArcScrollCellVek* cell : m_cells) {
        cell->clearCondition();
        cell->updateLock();
    }
    if (!m_cells.empty()) m_cells[m_current]->updateCondition(m_plot);
}

void ArcScrollViewVek::setCurrent(int index) {
    // Stored first, so that the callback already gets the new index from getCurrent().
    m_current = index;
    if (m_callback) m_callback();
}

bool ArcScrollViewVek::ccTouchBegan(Touch*) { return isShown(); }

void ArcScrollViewVek::ccTouchEnded(Touch* touch) {
    if (touch->getLocation().distance(touch->getStartLocation()) > longestTap) return;
    const auto tapped = std::find_if(m_cells.begin(), m_cells.end(), [touch](const auto& cell) { return cell->holds(touch); });
    if (tapped == m_cells.end()) return;
    const int index = static_cast<int>(tapped - m_cells.begin());
    if (m_mode == ByTap)
        post("msg_arc_cell_click", Integer::create(index));
    else if (index != m_current)
        flyHintById("client.swipeForMore");
}

// The number is an entry's index, not a place on the strip, so it needs no mirroring. Objects of
// other types are ignored.
void ArcScrollViewVek::getMsgFun(Object* index) {
    if (const auto* number = dynamic_cast<Integer*>(index)) setCurrent(number->intValue());
}

void ArcScrollViewVek::visit(Renderer& renderer) {
    // Added to an entry's x, this gives its distance from the middle: with the container at -320,
    // an entry at 620 gets 620 - 320 - 300 = 0. With `ByTap` the distance is always 0, so the row
    // is flat. The loop runs before Node::visit(), so that the entries are drawn with their new
    // look.
    const float shift = m_strip->getContainer()->getPositionX() - getContentSize().width / 2;
    for (ArcScrollCellVek* cell : m_cells) cell->follow(m_mode == ByTap ? 0 : cell->getPositionX() + shift);
    Node::visit(renderer);
}

}
