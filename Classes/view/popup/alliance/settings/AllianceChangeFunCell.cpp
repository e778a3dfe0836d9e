/*
 * Expands and collapses a settings row and sorts its touches into header taps and use of the
 * switch. init() binds the layout and ends with reset(), so a row starts closed. A tap on the
 * header calls open() or reset(), and open() shows the section's node, sizes the row and lets
 * followRecord() fill it from the alliance's record. Touches on the switch end in releaseSwitch()
 * instead, and m_isDragged tells a drag from a tap until then.
 */
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"
#include "Classes/view/popup/alliance/settings/LangList.h"

namespace game {

// This file contains what all rows of the settings have in common: opening, closing and touches.

namespace {
constexpr int rowPriority = 1, switchRestMilliseconds = 500;
}

AllianceChangeFunCell* AllianceChangeFunCell::create(const std::string& title, AllianceInfo* alliance, int index) {
    return initialised(new AllianceChangeFunCell, title, alliance, index);
}

bool AllianceChangeFunCell::init(const std::string& title, AllianceInfo* alliance, int index) {
    if (!CCBLoadFile("UpdateAllianceInfoCell", this, this)) return false;
    m_alliance = alliance;
    m_section = index;
    m_nameTxt->setString(title);
    allianceWidgets::showPicture(m_itemcon, "lm_set_icon" + CC_ITOA(index) + ".png", 80);
    setTexts();
    // Other sections leave m_languages null, which followRecord() uses as its test.
    if (index == Language) m_langList->addChild(m_languages = LangList::create(m_langList));
    reset();
    return true;
}

void AllianceChangeFunCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_bg2, m_bgSprite, m_itemcon, m_arrow, m_funNode1, m_funNode2, m_funNameNode, m_funAbbrNode,
                 m_allianceLangNode, m_funRankNode, m_funTNameNode, m_announceNode, m_langList, m_brifGold, m_touchBtn1, m_touchBtnBg,
                 m_announceTxt, m_nameTxt, m_tipResuitTxt, m_nameTip1, m_modifyNameTxt, m_nameGoldTxt, m_abbrTip1, m_modifyAbbrTxt,
                 m_abbrGoldTxt, m_allianceLangIntr, m_btnEdit, m_btnSave);
    layout.members("m_lock", m_lock);
    bindNames(layout);
    bindTitles(layout);
    layout.selector("onEditClick", this, &AllianceChangeFunCell::onEditClick);
    layout.selector("onSaveClick", this, &AllianceChangeFunCell::onSaveClick);
    layout.selector("modifyNameClick", this, &AllianceChangeFunCell::onNameModifyClick);
    layout.selector("modifyAbbrClick", this, &AllianceChangeFunCell::onModifyAbbrClick);
    layout.selector("modifyRankClick", this, &AllianceChangeFunCell::modifyRankClick);
    layout.selector("modifyTNameClick", this, &AllianceChangeFunCell::modifyTNameClick);
}

void AllianceChangeFunCell::onEnter() {
    Node::onEnter();
    news()->addObserver(this, &AllianceChangeFunCell::keepDraft, "draft.keep");
    // The last argument keeps the row from swallowing touches, so other delegates, such as a
    // scrolling list, can still receive them.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, rowPriority, false);
}

// Both registrations from onEnter() are undone, so a row that has left the stage gets neither
// touches nor notices. keepDraft() runs once more here, while the row's widgets still exist.
void AllianceChangeFunCell::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    news()->removeAllObservers(this);
    keepDraft();
    Node::onExit();
}

Node* AllianceChangeFunCell::sectionNode(int section) const {
    // The order must match the enum Section, as the section is the index. at() throws for a number
    // outside 0 to 6.
    const std::array<Node*, 7> nodes = {m_funNode1,         m_funNode2,    m_funNameNode, m_funAbbrNode,
                                        m_allianceLangNode, m_funRankNode, m_funTNameNode};
    return nodes.at(section);
}

// The width stays as it is. getHeight() reads m_bg, so this also sets the height that the row
// reports.
void AllianceChangeFunCell::setHeight(float height) {
    for (Node* node : {m_bg.get(), m_bgSprite.get()}) node->setContentSize(node->getContentSize().width, height);
}

void AllianceChangeFunCell::open() {
    m_isOpen = true;
    m_arrow->setRotation(90);
    sectionNode(m_section)->setVisible(true);
    // A header of 60 and an editor of 200 give a row of 260.
    setHeight(getHeaderHeight() + sectionNode(m_section)->getContentSize().height);
    followRecord();
}

void AllianceChangeFunCell::followRecord() {
    // While the text field for the introduction exists, the label is left alone, so an update
    // doesn't disturb the writing.
    if (!m_introBox) m_announceTxt->setString(m_alliance->intro);
    if (m_section == Recruiting && !m_isDragged) setTouchBtnOpen(m_alliance->recruit == 1);
    if (m_section == Tag) showTagPrice();
    if (m_languages) m_languages->markOwn();
    // RankTitles and TerritoryTitles are the last two sections, so the comparison covers both. A
    // new section after them would be treated as titles too.
    if (m_section >= RankTitles) showTitles();
}

void AllianceChangeFunCell::reset() {
    m_isOpen = false;
    m_arrow->setRotation(0);
    setHeight(getHeaderHeight());
    for (int section = Introduction; section <= TerritoryTitles; ++section) sectionNode(section)->setVisible(false);
    if (m_nameBox) m_nameBox->removeFromParent();
    m_nameBox = nullptr;
    m_nameCheck = nullptr;
    for (const auto& box : m_titleBoxes) box->removeFromParent();
    // addEditBoxByIndex() creates fields only when none are held, so the list must be emptied for
    // the row to get new ones when reopened.
    m_titleBoxes.clear();
}

// open() doesn't create the text fields, so they need this separate call. Repeating it while
// fields exist does nothing, and sections other than names, tags and titles get none here.
void AllianceChangeFunCell::addEditBoxByIndex() {
    if (m_nameBox || !m_titleBoxes.empty()) return;
    if (m_section >= RankTitles) return addTitleBoxes();
    if (m_section == Name || m_section == Tag) addNameBox();
}

// Touch handlers

bool AllianceChangeFunCell::ccTouchBegan(Touch* touch) {
    m_isDragged = false;
    if (!isTouchOnShown(m_bg, touch)) return false;
    if (!isOnSwitch(touch)) return true;
    // A touch 300 ms after the last accepted one is refused, which limits how fast requests can
    // follow each other. Refused touches don't restart the wait. Due to abs(), a clock set back by
    // a long time doesn't lock the switch.
    if (std::abs(clock::milliseconds() - m_lastSwitchTouch) < switchRestMilliseconds) return false;
    m_lastSwitchTouch = clock::milliseconds();
    return true;
}

void AllianceChangeFunCell::ccTouchMoved(Touch* touch) {
    const float way = touch->getLocation().x - touch->getStartLocation().x;
    if (!isOnSwitch(touch) || std::abs(way) <= steadyFinger) return;
    setTouchBtnPox(static_cast<int>(way));
    m_isDragged = true;
}

void AllianceChangeFunCell::ccTouchEnded(Touch* touch) {
    // The drag is checked first, so that a finger that has slid off the switch still releases it.
    // After that, a vertical move counts as scrolling and not as a tap. Only the header m_bg2
    // toggles the row, so taps in the open editor don't close it.
    if (m_isDragged) return releaseSwitch(touch);
    if (std::abs(touch->getLocation().y - touch->getStartLocation().y) > steadyFinger) return;
    if (isOnSwitch(touch)) return releaseSwitch(touch);
    if (!isTouchInside(m_bg2, touch)) return;
    if (m_isOpen)
        reset();
    else
        open();
    // m_isOpen already has its new value here: the message carries the section after opening and
    // null after closing.
    post("msg_alliance_fun_position", m_isOpen ? Integer::create(m_section) : nullptr);
}

void AllianceChangeFunCell::ccTouchCancelled(Touch*) {
    // The flag must be cleared before the call, because followRecord() leaves the switch alone
    // during a drag. The knob then returns to the state in the record.
    if (std::exchange(m_isDragged, false)) followRecord();
}

}
