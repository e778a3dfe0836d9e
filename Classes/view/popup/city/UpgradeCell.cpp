/*
 * Shows one requirement per row, marks it as met or not and offers a way to meet it. `look` turns
 * kind, id and value into a `Need`, `refresh` keeps it in `m_need`, and `show` displays it. While
 * the row is on the stage, `tick` repeats this and posts a notification when the result has
 * changed, so that the view can rebuild its rows. `onFix` uses the kind and the stored `Need` to
 * open a shop, offer a speed-up or go to a building. `UpgradeCell01` uses the same checks with a
 * smaller display of its own.
 */
#include "Classes/view/popup/city/UpgradeCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/rules/prices.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/city/BuildingFigures.h"
#include "Classes/view/popup/store/use/BatchBuyItemView.h"
#include "Classes/view/popup/store/use/UseResToolView.h"

namespace game {

namespace {
constexpr int levels = 1000;  // building types are multiples of this number; type plus level is the id of a level
constexpr Color3 good{154, 214, 90}, bad{255, 122, 92};
constexpr float largestPicture = 40, gap = 6;

const ViewEntry<UpgradeTitleCell> s_heading("UpgradeTitleCell", [] { return UpgradeTitleCell::create(lang(texts::upgradeBuilding)); });

// A queue whose end has passed gives 0, never a negative time.
int secondsLeft(const QueueInfo& queue) { return std::max(0, static_cast<int>(queue.updateTime - queue.getTime())); }

std::string nameOfType(int type) { return CCCommonUtils::getNameById(std::to_string(type)); }
}

UpgradeCell* UpgradeCell::create(int kind, int id, int value, bool detail) {
    return initialised(new UpgradeCell, kind, id, value, detail, "ResUpCell02New");
}

bool UpgradeCell::init(int kind, int id, int value, bool detail, const std::string& layout) {
    Node* root = Node::init() ? CCBLoadFile(layout, this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    m_kind = kind;
    m_id = id;
    m_value = value;
    m_detail = detail;
    // `refresh` reads the four fields above and writes to the nodes of the layout, so both must be
    // in place.
    refresh();
    return true;
}

void UpgradeCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_notEnoughBG, m_rectPic, m_greyBG9Spr, m_yesSpr, m_btn, m_nameLabel, m_valueLabel, m_value2Label);
    layout.selector("onFix", this, &UpgradeCell::onFix);
}

void UpgradeCell::setTouchNode(Node* area, int, int source) {
    // `onFix` ignores taps while the button is outside this area. With null there is no such
    // limit.
    m_touchArea = area;
    m_source = source;
}

void UpgradeCell::setCellForUpgrade() {
    // The layout need not contain this sprite.
    if (m_greyBG9Spr) m_greyBG9Spr->setVisible(true);
}

void UpgradeCell::onEnter() {
    Node::onEnter();
    schedule(&UpgradeCell::tick, countdownInterval);
    news()->addObserver(this, &UpgradeCell::rectCallBack, "msg_build_cell");
    // No ticks arrive while the row is off the stage, so what it shows may be out of date.
    refresh();
}

void UpgradeCell::onExit() {
    unschedule(&UpgradeCell::tick);
    news()->removeObserver(this, "msg_build_cell");
    Node::onExit();
}

// The tutorial gets a node to point at only while the requirement is not met.
Node* UpgradeCell::getGuideNode() const { return m_need.isMet ? nullptr : m_notEnoughBG.get(); }

// Checking and showing the requirement

UpgradeCell::Need UpgradeCell::look() const {
    if (m_kind == Resource) {
        const int held = CCCommonUtils::getCurResourceByType(m_id);
        // Without details the amount held is left empty, and `show` then displays the needed
        // amount alone.
        return {CCCommonUtils::getResourceIcon1ByType(m_id), CCCommonUtils::getResourceNameByType(m_id), m_detail ? CC_CMDITOA(held) : "",
                CC_CMDITOA(m_value), held >= m_value};
    }
    if (m_kind == Item) {
        const ToolInfo& item = items()->getToolInfoById(m_id);
        return {item.picture(), item.getName(), CC_CMDITOA(item.getCNT()), CC_CMDITOA(m_value), item.getCNT() >= m_value};
    }
    if (m_kind == Building) return lookAtBuilding();
    if (m_kind == Queue) return lookAtQueue();
    // Any kind not handled above is treated as research.
    return lookAtResearch();
}

UpgradeCell::Need UpgradeCell::lookAtBuilding() const {
    // Splits the id into its parts: 412003 gives level 3 and type 412000.
    const int level = m_id % levels, type = m_id - level;
    Need need{buildingPicture(type), nameOfType(type) + " " + lang(texts::levelText, std::to_string(level))};
    need.isMet = buildings()->isExistBuildByTypeLv(type, level);
    // The id of a building gives the row a button that leads there. It stays unset when the
    // requirement is met or the row shows details.
    if (!need.isMet && !m_detail) need.building = buildings()->getMaxLvBuildByType(type);
    return need;
}

UpgradeCell::Need UpgradeCell::lookAtQueue() const {
    Need need{"upgrade_icon_time.png"};
    // A queue row is never met. It reports a busy queue, and its end shows only in `held` becoming
    // empty.
    need.isMet = false;
    const QueueInfo* queue = QueueController::find(m_value);
    if (!queue || queue->isFree()) return need;
    need.held = CC_SECTOA(secondsLeft(*queue));
    if (queue->type == QUEUE_BUILDING) {
        // For a building queue, the key is the building's id as text.
        need.building = text::toInt(queue->key);
        const FunBuildInfo& building = buildings()->getFunbuildById(need.building);
        const bool isTornDown = building.state == BUILD_STATE_DESTROY;
        need.name = lang(isTornDown                ? "client.isTornDown"
                         : building.isBeingBuilt() ? texts::isBeingBuilt
                                                   : texts::isBeingUpgraded,
                         lang(building.name));
    } else {
        // For other queues the key leads to an item id, which gives the name of what is being
        // upgraded.
        need.name = lang(texts::isBeingUpgraded, nameOfType(QueueController::getItemId(queue->key)));
    }
    return need;
}

UpgradeCell::Need UpgradeCell::lookAtResearch() const {
    Need need{"icon_yanjiu.png", lang(texts::researchWithLevel, nameOfType(m_id), std::to_string(m_value))};
    need.isMet = research()->getScienceLevel(m_id) >= m_value;
    return need;
}

void UpgradeCell::refresh() {
    m_need = look();
    show(m_need);
}

void UpgradeCell::show(const Need& need) {
    showPicture(need);
    // With 300 held and 500 needed, the two labels read "300" and "/ 500". If nothing is given as
    // held, this one reads just "500".
    m_value2Label->setString(need.needed.empty() || need.held.empty() ? need.needed : "/ " + need.needed);
    m_valueLabel->setString(need.held);
    // The row is laid out from right to left, so the texts must be set before they are measured.
    // If the needed amount stands at 400 and is 60 wide, the held amount goes to 334. If that is
    // 50 wide, the name must end at 278.
    const float width = need.needed.empty() ? 0 : m_value2Label->getTextSize().width + gap;
    m_valueLabel->setPositionX(m_value2Label->getPositionX() - width);
    m_valueLabel->setColor(need.isMet ? good : bad);
    const float end = m_valueLabel->getPositionX() - m_valueLabel->getTextSize().width - gap, room = end - m_nameLabel->getPositionX();
    m_nameLabel->setDimensions(room, 0);
    m_nameLabel->setFittingString(need.name, 20, Size(room, getContentSize().height));
    m_notEnoughBG->setVisible(!need.isMet);
    m_yesSpr->setVisible(need.isMet);
    // A button appears only where `onFix` has something to do: a shop, a known building or a queue
    // that is still busy. An unmet research requirement has none.
    const bool leadsSomewhere = m_kind == Resource || m_kind == Item || need.building || (m_kind == Queue && !need.held.empty());
    m_btn->setVisible(!need.isMet && leadsSomewhere);
    const std::string look = m_kind == Resource || m_kind == Item ? "button_plus.png" : "button_go.png";
    m_btn->setBackgroundSpriteFrameForState(CCLoadSprite::loadResource(look), ControlStateNormal);
}

void UpgradeCell::showPicture(const Need& need) {
    // `refresh` runs again and again, so the old picture has to go before the new one is added.
    m_picNode->removeAllChildren();
    m_picNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(need.picture), largestPicture));
}

void UpgradeCell::tick(float) {
    // Both values are taken before `refresh` overwrites `m_need`.
    const bool wasMet = m_need.isMet, wasBusy = !m_need.held.empty();
    refresh();
    // `isMet` stays false for a queue, so the end of its work is recognised by the remaining time
    // disappearing.
    const bool isOver = m_kind == Queue && wasBusy && m_need.held.empty();
    // Post this notification last: the view then replaces all rows, including this one.
    if (wasMet != m_need.isMet || isOver) post("msg_refreash_build_upgrade");
}

/// Makes the row of the busy builders blink when the player needs a free one.
void UpgradeCell::rectCallBack(Object*) {
    if (m_kind != Queue || !m_rectPic) return;
    // Stops a blink that is still running, so that two do not work on the opacity at once.
    m_rectPic->stopAllActions();
    m_rectPic->runAction(Repeat::create(Sequence::create(FadeIn::create(0.4f), FadeOut::create(0.4f)), 2));
}

// Helping the player to meet the requirement

void UpgradeCell::goShopping() {
    // Holds a reference to this row, so that it lasts to the end of the method even if the calls
    // below make the view drop it.
    const Ref<Node> self = this;
    if (m_kind == Item) {
        popups()->visit(BatchBuyItemView::create(m_id, m_value));
        return;
    }
    // Only a row of the upgrade view moves the tutorial on.
    if (m_source == OfUpgrade) post("guide_index_change", String::create("UF_resource"));
    popups()->visit(UseResToolView::create(m_id));
}

bool UpgradeCell::isButtonInArea() const {
    const Node* area = m_touchArea;
    if (!area) return true;
    // The centre of the button, measured in the coordinates of the area.
    const Point at = area->convertToNodeSpace(m_btn->convertToWorldSpaceAR({}));
    const float reach = m_btn->getContentSize().height / 2;
    // A button that is partly in view still works: with an area 400 high and a button 60 high, its
    // centre may lie between -30 and 430. Only the height is checked.
    return at.y > -reach && at.y < area->getContentSize().height + reach;
}

void UpgradeCell::onFix(Object*, ControlEvent) {
    if (!isButtonInArea()) return;
    // The queue is looked up now, because it may have finished since the last tick.
    const QueueInfo* queue = m_kind == Queue ? QueueController::find(m_value) : nullptr;
    if (m_kind == Resource || m_kind == Item) {
        goShopping();
    } else if (queue && queue->type == QUEUE_RESEARCH) {
        YesNoDialog::showTime(lang(texts::askToFinishCurrentResearch), Callback::create(this, &UpgradeCell::speedUpResearch),
                              secondsLeft(*queue), lang(texts::speedUp), false, 0, 0, m_value);
    } else if (m_need.building) {
        // Copied first, because moving the city or closing the popups may release this row and
        // `m_need` with it.
        const int building = m_need.building;
        if (ImperialScene* city = ImperialScene::current()) city->onMoveToBuildAndPlay(building, true);
        popups()->removeAllPopupView();
    }
}

void UpgradeCell::speedUpResearch() {
    const QueueInfo* queue = QueueController::find(m_value);
    // The research may have ended while the dialog was open, and then there is nothing left to pay
    // for.
    if (!queue || queue->isFree()) return;
    // The price is worked out again from the time left now, so it can be lower than the one in the
    // dialog.
    const int price = CCCommonUtils::getGoldByTime(secondsLeft(*queue), rules::Waiting::Research);
    if (affords(price)) queues()->speedUpForGold(m_value, price, 1);
}

UpgradeCell01* UpgradeCell01::create(int kind, int id, int value, const std::string& plot, bool slash) {
    UpgradeCell01* cost = initialised(new UpgradeCell01, kind, id, value, slash, "ResUpCellNew");
    // Without an area, the button of this row responds wherever it is.
    if (cost) cost->setTouchNode(nullptr, text::toInt(plot), OfBuildList);
    return cost;
}

void UpgradeCell01::show(const Need& need) {
    showPicture(need);
    // An item reads "X 3", a resource with `slash` set reads "/500", and everything else shows the
    // bare number. `slash` arrives here as `m_detail`.
    const char* sign = m_kind == Item ? "X " : m_kind == Resource && m_detail ? "/" : "";
    m_valueLabel->setString(sign + need.needed);
    m_valueLabel->setColor(need.isMet ? good : bad);
    m_btn->setVisible(!need.isMet);
}

UpgradeTitleCell* UpgradeTitleCell::create(const std::string& title) { return initialised(new UpgradeTitleCell, title); }

bool UpgradeTitleCell::init(const std::string& title) {
    Node* root = Node::init() ? CCBLoadFile("ResUpTitleCell02", this, this) : nullptr;
    if (!root) return false;
    setContentSize(root->getContentSize());
    // The label is bound while the layout loads, so the title can only be set after that.
    m_titleLabel->setString(title);
    return true;
}

void UpgradeTitleCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_titleLabel); }

}
