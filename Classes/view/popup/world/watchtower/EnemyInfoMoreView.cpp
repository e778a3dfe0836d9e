/*
 * Builds a page of rows about one march, which is chosen by its position in the watchtower's list.
 * The page refreshes that list, looks up the record and hands the finished rows to a RowList: a
 * title, text lines, bars for soldiers and sciences, and a row of skill icons. The cells get
 * ready-made strings, but they also receive the index, because a skill icon goes back to the
 * record for the data that its tap needs. An index outside the list leaves the page without rows.
 */
#include "Classes/view/popup/world/watchtower/EnemyInfoMoreView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
constexpr Size lineSize{600, 70}, barSize{600, 45};
constexpr float skillStep = 80;
/// Values for the `kind` of an `EnemyMsgCell` that shows a list.
constexpr int countedSoldiers = 7, soldierKinds = 8, sciences = 10;

const ViewEntry<EnemyMsgCell> s_line("EnemyMsgCell", [] { return EnemyMsgCell::create(countedSoldiers, "107000|120,107100|80", 0); });

// The cast turns a negative index into a huge number, so one comparison rejects both -1 and an
// index past the end. The result points into the vector and is valid only until the list changes.
const EnemyInfo* enemyAt(int index) {
    const std::vector<EnemyInfo>& enemies = watchtower()->enemies;
    return static_cast<std::size_t>(index) < enemies.size() ? &enemies[index] : nullptr;
}

/// Returns the heading for a line of this kind if the line is a list; "" for all other lines.
std::string headingOfList(int kind) {
    if (kind == countedSoldiers || kind == soldierKinds) return lang(texts::troopsOfMarch);
    return kind == sciences ? lang(texts::researchOfMarch, "") : kind == ItemMsgCell::skillKind ? lang(texts::skillsOfMarch, "") : "";
}

std::string kindText(int type) {
    // The position in this array is the march type: 0 gives incomingAttack, 4 gives
    // incomingReinforcement. A new text in the middle would shift the types after it.
    constexpr const char* ids[] = {texts::incomingAttack, texts::scouting, texts::delivery, texts::incomingRally,
                                   texts::incomingReinforcement};
    return static_cast<std::size_t>(type) < std::size(ids) ? lang(ids[type]) : "";
}
}

// For a kind with a heading, `text` holds entries separated by commas, each an icon id with an
// optional caption after '|'. The sample for s_line gives the heading and two pictures, with the
// captions 120 and 80. For other kinds `text` is the line itself.
EnemyMsgCell* EnemyMsgCell::create(int kind, const std::string& text, int enemyIndex) {
    constexpr float pictureStep = 60;
    const std::string heading = headingOfList(kind);
    auto* cell = initialised(new EnemyMsgCell);
    cell->setContentSize(lineSize);
    CCCommonUtils::setSpriteMaxSize(placeSprite(cell, "chuzheng_reward.png", {22, lineSize.height / 2}), 24);
    const CCLabelZD* label = placeLabel(cell, heading.empty() ? text : heading, {40, lineSize.height / 2}, 24, WHITE, 0);
    if (heading.empty()) return cell;
    // Pictures are placed by their centres, so the first lies half a step past the end of the
    // heading. With a heading 200 wide the sum is 40 + 200 + 30 = 270, and the next picture lies
    // at 330.
    Point place(label->getPositionX() + label->boundingBox().size.width + pictureStep / 2, lineSize.height / 2);
    for (const std::string& entry : CCCommonUtils::splitString(text, ",")) {
        // An entry without '|' gives npos. Then substr(0, npos) further down still returns the
        // whole entry as the icon id, and only the caption needs a case of its own.
        const std::size_t bar = entry.find('|');
        const std::string caption = bar == std::string::npos ? "" : entry.substr(bar + 1);
        Node* picture = ItemMsgCell::create(CCCommonUtils::getIcon(entry.substr(0, bar)), caption, kind, enemyIndex);
        picture->setPosition(place);
        cell->addChild(picture);
        place.x += pictureStep;
    }
    return cell;
}

bool ItemMsgCell::init(const std::string& icon, const std::string& text, int kind, int enemyIndex) {
    if (!CCBLoadFile("ItemMsgCell", this, this)) return false;
    showPictureIn(m_picNode, icon, 60);
    // For a skill, `text` is the ability's id and not a caption, so it is kept for the tap and the
    // label is left alone.
    if (kind != skillKind) {
        m_msgLabel->setString(text);
    } else if (const EnemyInfo* enemy = enemyAt(enemyIndex)) {
        m_abilityId = text;
        // The cell holds the dictionary itself, so a tap needs no second lookup by an index that
        // may by then belong to another march.
        m_attacker = enemy->source;
    }
    return true;
}

void ItemMsgCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_msgLabel);
    layout.selector("onClickBtn", this, &ItemMsgCell::onClickBtn);
}

void ItemMsgCell::onClickBtn(Object*, ControlEvent) {
    // m_attacker is set only for a skill whose march was found. On all other icons a tap does
    // nothing.
    if (m_attacker) popups()->openPage(GeneralSkillListPopUpView::create(adopt(new GeneralInfo(m_attacker)), m_abilityId));
}

// The last two arguments are ignored. The plate spans x from 118 to 578, with the name starting at
// 148 and the value at 448. It is 40 high in a row of 45, which leaves a gap of 5 between
// neighbouring bars.
ItemMsgCell2* ItemMsgCell2::create(const std::string& name, const std::string& value, int, int) {
    constexpr float left = 118, width = 460;
    auto* cell = initialised(new ItemMsgCell2);
    cell->setContentSize(barSize);
    placePlate(cell, "cd_bar_bg.png", {left + width / 2, barSize.height / 2}, {width, 40});
    placeLabel(cell, name, {left + 30, barSize.height / 2}, 24, WHITE, 0);
    placeLabel(cell, value, {left + 330, barSize.height / 2}, 24, WHITE, 0);
    return cell;
}

bool ResUpTitleCell::init(const std::string& text) {
    const Node* root = CCBLoadFile("ResUpTitleCell", this, this);
    if (!root) return false;
    // The row takes over the size of the loaded layout, because a plain Node starts with a size of
    // zero.
    setContentSize(root->getContentSize());
    m_titleLabel->setString(text);
    return true;
}

void ResUpTitleCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_titleLabel); }

bool EnemyInfoMoreView::init(int enemyIndex, int) {
    if (!initWithLayout("EnemyInfoMoreView")) return false;
    m_enemyIndex = enemyIndex;
    addTiledBackground(this);
    // The stretching must come before updateInfo, which gives the RowList the size that m_infoList
    // has at that moment.
    stretchToWindow({m_buildBG, m_infoList});
    setTitleName(CCCommonUtils::getNameById("417000"));
    updateInfo();
    return true;
}

void EnemyInfoMoreView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList, m_buildBG); }

void EnemyInfoMoreView::updateInfo() {
    // This call comes before the lookup, so that enemyAt reads the list as the check leaves it.
    watchtower()->checkEnemyData();
    RowList* list = RowList::create(m_infoList->getContentSize());
    if (const EnemyInfo* enemy = enemyAt(m_enemyIndex)) list->setRows(makeRows(*enemy), 0);
    m_infoList->addChild(list);
}

// The order of the vector is the order of the rows. Eleven rows are fixed and each soldier kind
// and science adds a bar, so two kinds and one science give 14. The maps are sorted, so bars come
// in ascending order of id.
std::vector<Node*> EnemyInfoMoreView::makeRows(const EnemyInfo& enemy) const {
    std::vector<Node*> rows{ResUpTitleCell::create(lang(texts::playersMarch, enemy.name))};
    const auto addLine = [&](int kind, const std::string& text) { rows.push_back(EnemyMsgCell::create(kind, text, m_enemyIndex)); };
    const auto addBars = [&](const std::map<int, int>& values) {
        for (const auto& [id, value] : values)
            rows.push_back(ItemMsgCell2::create(CCCommonUtils::getNameById(CC_ITOA(id)), CC_CMDITOA(value), 0, m_enemyIndex));
    };
    addLine(1, lang(texts::leaderOfMarch, "", "") + enemy.name);
    addLine(2, lang(texts::marchComesFrom, enemy.pointText));
    addLine(3, lang(texts::purposeOfMarch, kindText(enemy.type)));
    addLine(4, lang(texts::arrivalOfMarch, CCCommonUtils::timeStampToDate(enemy.arrivalSeconds)));
    addLine(6, lang(texts::levelText, CC_ITOA(enemy.level)));
    addLine(5, lang(texts::totalTroops, ": " + CC_CMDITOA(enemy.totalTroops)));
    addBars(enemy.soldiers);
    addLine(9, lang(texts::powerOfMarch, CC_CMDITOA(enemy.power)));
    // The sciences follow as separate bars, so this row needs only its heading and gets no
    // entries.
    addLine(sciences, "");
    addBars(enemy.sciences);
    addLine(ItemMsgCell::skillKind, "");
    rows.push_back(makeSkills(enemy));
    return rows;
}

Node* EnemyInfoMoreView::makeSkills(const EnemyInfo& enemy) const {
    Node* row = Node::create();
    row->setContentSize(lineSize);
    for (const int id : enemy.abilities) {
        Node* skill = ItemMsgCell::create(CCCommonUtils::getIcon(CC_ITOA(id)), CC_ITOA(id), ItemMsgCell::skillKind, m_enemyIndex);
        // The count is read before the skill is added, so it equals the skill's position in the
        // row: the first lies at x = 90, the second at 170, the third at 250.
        skill->setPosition(90 + skillStep * row->getChildrenCount(), lineSize.height / 2);
        row->addChild(skill);
    }
    return row;
}

}
