/*
 * Shows the talent tree as a scrolling page of cells joined by lines, and a dialog in which one
 * talent is raised. All three views read the same TalentController and keep little state of their
 * own. A tap on a cell opens the dialog, and its button asks the controller for the next level.
 * The cells and the page listen for "talentStatusChange"; the page then only marks itself dirty,
 * and the changes are saved together when it is left or before a reset.
 */
#include "Classes/view/popup/lord/talents/TalentViews.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/TalentController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/lordLooks.h"

namespace game {

namespace {
// roomBesideRows is the height of the scrolled content beyond its rows; firstCell is the place of
// column 0 in the bottom row.
constexpr float columnWidth = 145, rowHeight = 160, roomBesideRows = 270;
constexpr Point firstCell{20, 120};
constexpr float cellIcon = 150, dialogIcon = 100, steadyTap = 19;
// Above highestShownLevel, a cell hides its level text and shows its name in the colour for
// complete talents.
constexpr int scrollPriority = 2, cellPriority = 3, highestShownLevel = 9;
constexpr Color3 plain{255, 243, 214}, warning{255, 0, 0};

TalentController* controller() { return TalentController::getInstance(); }
// The id must exist, because the pointer is not checked here. The cell and the dialog both test
// getInfoById() in init() before they use this.
const TalentInfo& talentOf(int id) { return *controller()->getInfoById(id); }
std::string nameOf(int id) { return CCCommonUtils::getNameById(std::to_string(id)); }
// Rows are counted from the top but y grows upward, so the row is subtracted from the last one.
// With maxRow 4, column 2 in row 1 lies at x = 20 + 2 * 145 = 310 and y = 120 + 3 * 160 = 600, and
// row 4 lies at y = 120.
Point placeOf(Point grid, int maxRow) { return firstCell + Point(grid.x * columnWidth, (maxRow - grid.y) * rowHeight); }
Point gridOf(int column, int row) { return {static_cast<float>(column), static_cast<float>(row)}; }
std::string valueLine(const char* captionId, int value) { return lang(captionId) + ":+" + lang(texts::percentage, CC_CMDITOA(value)); }

std::string whatIsMissing(const TalentInfo& talent) {
    std::string missing;
    for (const TalentInfo::Condition& condition : talent.getUnmetConditions()) {
        // The joining word goes in before each condition except the first, so a single condition
        // stands without it.
        if (!missing.empty()) missing += " " + lang(texts::conditionAnd) + " ";
        missing += lang(texts::conditionWithLevel, CC_ITOA(condition.level), nameOf(condition.id));
    }
    return lang(texts::requiresTalents) + " " + missing;
}

const ViewEntry<TalentPopUpView> s_tree("TalentPopUpView", &TalentPopUpView::create);
const ViewEntry<TalentUpdatePopUpView> s_dialog(
    "TalentUpdatePopUpView", [] { return TalentUpdatePopUpView::create(650002); }, true);
}

// The cell for one talent

TalentPicCell* TalentPicCell::create(int talentId) { return initialised(new TalentPicCell, talentId); }

bool TalentPicCell::init(int talentId) {
    // An unknown id fails here, before a layout is loaded; the talent page then leaves out the
    // cell.
    Node* root = controller()->getInfoById(talentId) && Node::init() ? CCBLoadFile("TalentPicCell", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_talentId = talentId;
    // The action keeps just the id, so it does not depend on the cell.
    const auto tapped = [talentId] { popups()->addPopupView(TalentUpdatePopUpView::create(talentId)); };
    TapArea::addTo(m_mainNode, tapped, steadyTap, cellPriority, false);
    refreshView();
    return true;
}

void TalentPicCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_lvNode, m_mainNode, m_nameLabel, m_lvLabel, m_maxLvLabel);
}

void TalentPicCell::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &TalentPicCell::dataChanged, "talentStatusChange");
}

void TalentPicCell::onExit() {
    news()->removeAllObservers(this);
    Node::onExit();
}

void TalentPicCell::refreshView() {
    const TalentInfo& talent = talentOf(m_talentId);
    // Despite its name, isLock() is true for an open talent, so it is negated here. canUpdate()
    // reads it the same way.
    m_isLocked = !talent.isLock();
    m_nameLabel->setFittingString(nameOf(m_talentId), 16, Size(128, 0));
    m_nameLabel->setColor(talent.level > highestShownLevel ? colours::complete : plain);
    m_lvLabel->setString(CC_ITOA(talent.level));
    m_maxLvLabel->setString("/" + CC_ITOA(talent.maxLevel));
    m_lvNode->setVisible(!m_isLocked && talent.level <= highestShownLevel);
    showIcon(m_picNode, CC_ITOA(m_talentId), cellIcon, m_isLocked);
    if (!m_isLocked) return;
    // The lock is added after the icon, so it lies on top.
    Sprite* lock = CCLoadSprite::createSprite("iron_lock.png");
    CCCommonUtils::setSpriteGray(lock, true);
    m_picNode->addChild(lock);
}

void TalentPicCell::dataChanged(Object* talentId) {
    const auto* id = dynamic_cast<Integer*>(talentId);
    // Redraws if the notice names this talent or if its lock has changed. m_isLocked holds the
    // negated isLock() of the last drawing, so the two are equal only after a change: a locked
    // cell holds true, and isLock() turns true once the talent opens. Other cells skip the work.
    if (id && (id->getValue() == m_talentId || m_isLocked == talentOf(m_talentId).isLock())) refreshView();
}

// The talent tree

TalentPopUpView* TalentPopUpView::create() { return initialised(new TalentPopUpView); }

bool TalentPopUpView::init() {
    if (!initWithLayout("TalentPopUpView")) return false;
    // The stretching comes first, because the scroll view and refreshView() use the size of
    // m_infoList.
    stretchToWindow({m_buildBG, m_infoList});
    m_scrollView = addScrollView(m_infoList);
    m_scrollView->setTouchPriority(scrollPriority);
    refreshView();
    return true;
}

void TalentPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_buildBG, m_resetBtn, m_pointLabel, m_desLabel);
    layout.selector("onResetClick", this, &TalentPopUpView::onResetClick);
}

void TalentPopUpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::talents));
    news()->addObserver(this, &TalentPopUpView::dataChanged, "talentStatusChange");
}

void TalentPopUpView::onExit() {
    PopupBaseView::onExit();
    doWhenClose();
}

void TalentPopUpView::doWhenClose() {
    // The exchange clears the flag, so several changes lead to one save, and a later call without
    // new changes sends nothing.
    if (std::exchange(m_dirty, false)) controller()->saveTalentData();
}

void TalentPopUpView::refreshView() {
    m_desLabel->setString(lang(texts::onePointPerLevel));
    controller()->makeEndowment();
    showPoints();
    // The button lives inside the scrolled content, so it must be taken out before
    // removeAllChildren(). Passing false skips the cleanup, which would stop its actions and
    // timers, since it is put back at once.
    m_resetBtn->removeFromParent(false);
    m_scrollView->removeAllChildren();
    m_scrollView->addChild(m_resetBtn);
    fitButtonTitle(m_resetBtn, lang(texts::resetTalents));

    int maxRow = 0;
    // The last row must be known before a cell is placed, because placeOf() counts from it. With
    // maxRow 4 the content is 4 * 160 + 270 = 910 high.
    for (const auto& [id, talent] : controller()->talents) maxRow = std::max(maxRow, talent.siteY);
    m_scrollView->setContentSize(m_infoList->getContentSize().width, maxRow * rowHeight + roomBesideRows);
    m_scrollView->showTop();
    for (const auto& [id, talent] : controller()->talents) {
        TalentPicCell* cell = TalentPicCell::create(id);
        if (!cell) continue;
        cell->setPosition(placeOf(gridOf(talent.siteX, talent.siteY), maxRow));
        // Cells get z-order 1 and lines the default 0, so lines stay behind the cells whatever the
        // order in which they are added.
        m_scrollView->addChild(cell, 1);
        addLines(talent, maxRow);
    }
}

void TalentPopUpView::showPoints() { m_pointLabel->setString(lang(texts::freeTalentPoints) + ":" + CC_ITOA(controller()->freePoints)); }

void TalentPopUpView::addLines(const TalentInfo& talent, int maxRow) {
    for (const std::string& entry : CCCommonUtils::splitString(talent.relation, "|")) {
        // Each entry of the relation names a target as column and row, and entries are separated
        // by a bar.
        const std::vector<int> target = numbersIn(entry, ",", 2);
        int column = talent.siteX, row = talent.siteY;
        // Walks to the target one place at a time, first along the row and then along the column,
        // with a line for each step. From column 1, row 1 to column 2, row 3 the steps are (2,1),
        // (2,2) and (2,3), so three lines. A target at the talent's own place adds none.
        while (column != target[0] || row != target[1]) {
            const Point from = gridOf(column, row);
            if (column != target[0])
                column += target[0] > column ? 1 : -1;
            else
                row += target[1] > row ? 1 : -1;
            addLine(from, gridOf(column, row), maxRow);
        }
    }
}

void TalentPopUpView::addLine(Point from, Point to, int maxRow) {
    const bool isDown = to.x == from.x, isLeft = to.x < from.x;
    Sprite* line = CCLoadSprite::createSprite("science_line.png");
    // With the anchor at its left end, the line starts at its position and turns around that
    // point. Rotation is clockwise, so 90 points down and 180 points left.
    line->setAnchorPoint(0, 0.5f);
    line->setRotation(isDown ? 90 : isLeft ? 180 : 0);
    // The offsets lead from the place of the starting cell to the point where the line leaves it,
    // which differs by direction.
    line->setPosition(placeOf(from, maxRow) + (isDown ? Point(60, 110) : isLeft ? Point(52, 80) : Point(60, 80)));
    m_scrollView->addChild(line);
}

void TalentPopUpView::dataChanged(Object*) {
    // The cells listen to the same notice and redraw themselves, so the page needs only the points
    // label.
    showPoints();
    m_dirty = true;
}

void TalentPopUpView::onResetClick(Object*, ControlEvent) {
    // Pending levels are saved before the question, so that no save from before the reset is left
    // waiting for onExit().
    doWhenClose();
    YesNoDialog::show(lang(texts::askToBuyAndUse), Callback::create(this, &TalentPopUpView::onYesReset));
}

void TalentPopUpView::onYesReset() {
    const ToolInfo& item = toolInfo(itemIds::skillReset);
    // An owned item is preferred and is consumed only once the reset is granted. Without one, the
    // price in gold must be affordable, or nothing is sent.
    if (item.getCNT() > 0) {
        // The id is copied, so the action does not hold the reference to the item until the answer
        // comes.
        const auto used = [id = item.itemId] { items()->consume(id); };
        controller()->reSetTalentData(CC_ITOA(item.itemId), Outcome().granted(used));
    } else if (affords(static_cast<int>(item.price))) {
        controller()->reSetTalentData("");
    }
}

// The dialog about one talent

TalentUpdatePopUpView* TalentUpdatePopUpView::create(int talentId) { return initialised(new TalentUpdatePopUpView, talentId); }

bool TalentUpdatePopUpView::init(int talentId) {
    if (!controller()->getInfoById(talentId) || !initWithLayout("TalentUpdateCCB")) return false;
    onTapBeside(m_body);
    m_talentId = talentId;
    fitButtonTitle(m_updateBtn, lang(texts::upgradeTalent));
    m_titleText->setString(nameOf(talentId));
    m_nameLabel->setString(nameOf(talentId));
    m_descriptionText->setString(lang(CCCommonUtils::getPropById(CC_ITOA(talentId), "description")));
    // The texts set above do not depend on the level. The rest is left to refreshView(), which the
    // watch calls, so the dialog follows changes in the controller.
    ModelWatch::addTo(this, [this] { refreshView(); });
    return true;
}

void TalentUpdatePopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_body, m_picContainer, m_lockSpr, m_titleText, m_nameLabel, m_descriptionText, m_lvNode, m_levelText,
                 m_maxLvLabel, m_effectNode, m_curNumLabel, m_effectNextNode, m_nextNumLabel, m_hintText, m_updateBtn);
    layout.selector("onUpdateClick", this, &TalentUpdatePopUpView::onUpdateClick);
    layout.selector("onCloseClick", this, &TalentUpdatePopUpView::onCloseClick);
}

// Returns what stands in the way, and None if the talent can be raised. The order decides which
// reason is shown: a talent at its maximum reports that even when there are no free points.
int TalentUpdatePopUpView::canUpdate() const {
    const TalentInfo& talent = talentOf(m_talentId);
    if (!talent.isLock()) return NotOpen;
    if (talent.level >= talent.maxLevel) return AtMaximum;
    return controller()->freePoints > 0 ? None : NoPoint;
}

void TalentUpdatePopUpView::refreshView() {
    const TalentInfo& talent = talentOf(m_talentId);
    const int hindrance = canUpdate();
    const bool isClosed = hindrance == NotOpen;
    // A closed talent is shown as level 0, so the two lines compare its values at level 0 and
    // level 1.
    const int level = isClosed ? 0 : talent.level;
    showIcon(m_picContainer, CC_ITOA(m_talentId), dialogIcon, isClosed);
    m_lockSpr->setVisible(isClosed);
    m_lvNode->setVisible(!isClosed);
    m_levelText->setString(CC_ITOA(talent.level));
    m_maxLvLabel->setString("/" + CC_ITOA(talent.maxLevel));
    m_curNumLabel->setString(valueLine(texts::talentNow, talent.valueAt(level)));
    m_nextNumLabel->setString(valueLine(texts::talentNext, talent.valueAt(level + 1)));
    for (Node* label : {m_curNumLabel.get(), m_nextNumLabel.get()}) label->setColor(isClosed ? colours::unavailable : plain);
    m_updateBtn->setEnabled(hindrance == None);
    m_hintText->setString(isClosed ? whatIsMissing(talent) : hindrance == NoPoint ? lang(texts::noFreeTalentPoints) : "");
    // At the maximum there is no next level, so the line computed for it above is hidden and the
    // present value moves to x = 0. This part must come after the general hint, which it replaces.
    if (hindrance != AtMaximum) return;
    m_effectNextNode->setVisible(false);
    m_effectNode->setPositionX(0);
    m_hintText->setString(lang(texts::talentAtHighestLevel));
    m_hintText->setColor(warning);
}

// Needs no check of its own, because refreshView() enables the button only while canUpdate()
// returns None.
void TalentUpdatePopUpView::onUpdateClick(Object*, ControlEvent) { controller()->updateTalentLevel(m_talentId); }

}
