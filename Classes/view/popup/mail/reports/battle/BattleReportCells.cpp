/*
 * Fills the cells that make up a battle report: the two sides, battle bonuses, generals and single
 * rewards. The cells for a side share `BattleSideCell::load`, which works out whether the cell
 * stands for the attacker and keeps the player's data and the mail. The later steps choose their
 * figures by that, so `load` has to succeed before anything else runs. Touches are passed to
 * `cellTouch`, where a derived cell checks its own areas first and leaves the position to the base
 * class.
 */
#include "Classes/view/popup/mail/reports/battle/BattleReportCells.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/view/guiExt/GeneralHeadPic.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/lord/GeneralsPopupView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"

namespace game {

bool BattleSideCell::load(const std::string& layoutName, Dictionary* player, const Array* generals, MailInfo* mail) {
    if (!ReportCell::load(layoutName)) return false;
    // Compares pointers, not contents, so callers have to pass the mail's own objects and not
    // copies. If `generals` is given, it alone decides the side; `player` is compared only without
    // it.
    m_isAttacker = generals ? generals == mail->atkGen.get() : player == mail->atkUser.get();
    // Replaces a null player with an empty dictionary, so the cells can read keys without
    // checking. The comparison above needs the pointer as it was passed.
    m_player = orEmpty(player);
    m_mail = mail;
    m_posText->setString(tileText(m_player->intForKey("pointId")));
    return true;
}

void BattleSideCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_posBG, m_posText); }

void BattleSideCell::showHead(float side) {
    if (isMonster())
        addPicture(m_picNode, "tile_pop_icon21.png", side);
    else
        showHeadOf(m_player, m_picNode, side);
}

void BattleSideCell::cellTouch(Touch* touch) {
    if (isTouchInside(m_posBG, touch)) leaveForTile(m_player->intForKey("pointId"));
}

bool PlayerInfoCell::init(Dictionary* player, const Array* generals, MailInfo* mail) {
    constexpr float nameWidth = 284;
    if (!load("BattleReportPlayerInfoCellCCB", player, generals, mail)) return false;
    showCut(m_nameText, name(), nameWidth);
    if (const std::string npcId = m_player->stringForKey("npcId"); npcId.empty())
        showPlayer();
    else
        showGuards(npcId);
    m_killText->setString(lang(texts::kills));
    m_loseText->setString(lang(texts::losses));
    m_woundedText->setString(lang(texts::wounded));
    m_surplusText->setString(lang(texts::troopsLeft));
    addShowTeamInfo();
    return true;
}

void PlayerInfoCell::bindLayout(LayoutBinder& layout) {
    BattleSideCell::bindLayout(layout);
    BIND_MEMBERS(layout, m_nameText, m_powerText, m_iconBtn, m_killText, m_killNumText, m_loseText, m_loseNumText, m_woundedText,
                 m_woundedNumText, m_surplusText, m_surplusNumText, m_trapLossTxt, m_trapLossNum, m_playerNode, m_bossNode, m_bossPic,
                 m_bossPos, m_bossDesc, m_expBar);
}

// The first match wins. A side with an alliance entry in the mail is named as a player with
// allies, even if it also has an `npcId`. Next come the name for the `npcId`, then the name of a
// monster, whose `uid` serves as the id, and last the player's own name with the alliance.
std::string PlayerInfoCell::name() const {
    const std::string own = m_player->stringForKey("name"), npcId = m_player->stringForKey("npcId");
    if (const Dictionary* alliance = m_isAttacker ? m_mail->atkAlliance : m_mail->defAlliance)
        return lang(texts::playerAndAllies, nameWithAlliance(own, alliance->stringForKey("allianceName")));
    if (!npcId.empty()) return CCCommonUtils::getNameById(npcId);
    return isMonster() ? CCCommonUtils::getNameById(m_player->stringForKey("uid"))
                       : nameWithAlliance(own, m_player->stringForKey("alliance"));
}

void PlayerInfoCell::showPlayer() {
    constexpr float headSide = 94;
    const std::int64_t powerLost = BattleSide(*m_mail, m_isAttacker).powerLost;
    // A loss of 1500 is shown as a negative number, -1500; a loss of 0 is replaced by words.
    m_powerText->setString(lang(texts::power) + ": " + (powerLost ? CC_CMDITOA(-powerLost) : lang(texts::noPowerLost)));
    showHead(headSide);
}

void PlayerInfoCell::showGuards(const std::string& npcId) {
    constexpr float pictureSide = 94, barWidth = 266, barHeight = 28;
    m_bossNode->setVisible(true);
    m_playerNode->setVisible(false);
    // The boss block has its own position label; `load` has already put the text into `m_posText`.
    m_bossPos->setString(m_posText->getString());
    m_bossDesc->setString(lang(texts::guardsLeft));
    addPicture(m_bossPic, CCCommonUtils::getPropById(npcId, "icon_monster") + "_common.png", pictureSide);
    const Array* guards = m_mail->defReport;
    // With 30 guards left, 50 dead and 20 hurt, the total is 100 and the bar is 0.3 * 266 = 79.8
    // wide. The minimum total of 1 avoids a division by zero if the report lists no guards; the
    // bar is then empty.
    const double left = sumOf(guards, "num"), total = std::max(1.0, left + sumOf(guards, "dead") + sumOf(guards, "hurt"));
    m_expBar->setContentSize(barWidth * std::clamp(left / total, 0.0, 1.0), barHeight);
}

void PlayerInfoCell::addShowTeamInfo() {
    const BattleSide side(*m_mail, m_isAttacker);
    std::int64_t kills = side.total->intForKey("kill") + sumOf(side.generalKills);
    // Towers and traps fight for the defender only. If troops killed 100, generals 20, towers 5
    // and traps 3, the defender's cell shows 128; an attacker with the same troops and generals
    // shows 120.
    if (!m_isAttacker) kills += sumOf(m_mail->defTowerKill, "kill") + sumOf(m_mail->defFortLost, "kill");
    m_killNumText->setString(CC_CMDITOA(kills));
    m_loseNumText->setString(CC_CMDITOA(side.total->intForKey("dead")));
    m_woundedNumText->setString(CC_CMDITOA(side.total->intForKey("hurt")));
    m_surplusNumText->setString(CC_CMDITOA(side.total->intForKey("num")));
    if (!m_mail->defFortLost) return;
    m_trapLossTxt->setString(lang(texts::trapsLost));
    // The attacker has no traps to lose, but shows 0 so that both sides have the same rows.
    m_trapLossNum->setString(CC_CMDITOA(m_isAttacker ? 0 : sumOf(m_mail->defFortLost, "dead")));
}

void PlayerInfoCell::cellTouch(Touch* touch) {
    if (isTouchInside(m_iconBtn, touch))
        playHeadClick();
    else
        BattleSideCell::cellTouch(touch);
}

void PlayerInfoCell::playHeadClick() {
    if (m_player->stringForKey("uid") == data()->playerInfo.uid)
        popups()->openPage(RoleInfoView::create(&data()->playerInfo, 0));
    else
        GeneralsPopupView::create(m_player->stringForKey("uid"));
}

bool MonsterInfoCell::init(Dictionary* player, const Array* generals, MailInfo* mail) {
    constexpr float headSide = 90;
    if (!load("BattleMonsterInfoCell", player, generals, mail)) return false;
    // Comes before `showHead`, because children are drawn in the order in which they were added:
    // the background and frame have to lie under the head.
    if (isMonster()) frameMonster();
    showHead(headSide);
    if (m_isAttacker)
        showAttacker();
    else
        showDefender();
    return true;
}

void MonsterInfoCell::bindLayout(LayoutBinder& layout) {
    BattleSideCell::bindLayout(layout);
    BIND_MEMBERS(layout, m_title, m_txtTip, m_bg);
    layout.members("m_txt", m_captions).members("m_txtv", m_values);
}

void MonsterInfoCell::frameMonster() {
    constexpr float groundSide = 90, frameSide = 92;
    const std::string kind = CCCommonUtils::getPropById(m_player->stringForKey("uid"), "monster");
    // "heiqishi_1" gives quality 0 and "heiqishi_2" quality 1, both with frame 3. Any other kind
    // gives quality 3 with frame 1.
    const int quality = kind == "heiqishi_1" ? 0 : kind == "heiqishi_2" ? 1 : 3, frame = quality == 3 ? 1 : 3;
    CCCommonUtils::setSpriteMaxSize(addPicture(m_picNode, CCCommonUtils::getToolBgByColor(quality)), groundSide, true);
    CCCommonUtils::setSpriteMaxSize(addPicture(m_picNode, "Activty_icon_BG" + CC_ITOA(frame) + ".png"), frameSide, true);
}

// `column` is used directly as the index into both arrays; the callers here pass 1 to 3.
void MonsterInfoCell::showFigure(int column, const char* captionId, const std::string& value) {
    m_captions[column]->setString(lang(captionId));
    m_values[column]->setString(value);
}

void MonsterInfoCell::showAttacker() {
    constexpr float withOneTip = 200, withTwoTips = 230;
    const bool hasFailed = m_mail->failTimes >= 1;
    const std::string chance = lang(texts::chanceToWin, CC_ITOA(m_mail->winPercent) + "%");
    m_txtTip->setString(hasFailed ? chance + "\n" + lang(texts::defencesLost, CC_ITOA(m_mail->failTimes)) : chance);
    // The second line of the tip, shown after at least one failure, needs 30 more in height.
    setHeight(m_bg, hasFailed ? withTwoTips : withOneTip);

    const Array* monsters = m_mail->atkReport;
    const std::int64_t dead = sumOf(monsters, "dead"), total = dead + sumOf(monsters, "num") + sumOf(monsters, "hurt");
    showFigure(1, texts::monsters, CC_CMDITOA(total));
    showFigure(2, texts::monstersSlain, CC_CMDITOA(dead));
    // 25 dead, 60 left and 15 hurt make a total of 100 and a share of 25 %. The factor 100.0 keeps
    // the division from dropping the fraction, and a total of 0 gives 0 instead of dividing by
    // zero.
    showFigure(3, texts::shareOfMonstersSlain, CC_ITOA_1(total ? 100.0 * dead / total : 0) + "%");
    m_title->setString(CCCommonUtils::getNameById(m_player->stringForKey("uid")) + "  " +
                       lang(texts::levelText, CC_ITOA(m_mail->monsterLevel)));
}

void MonsterInfoCell::showDefender() {
    constexpr float nameWidth = 300;
    // Widened to 64 bits first, so the change of sign is done in that type.
    showFigure(1, texts::powerLostInSiege, CC_CMDITOA(-std::int64_t{m_mail->defPowerLost}));
    showFigure(2, texts::wounded, CC_CMDITOA(sumOf(m_mail->defReport, "hurt")));
    showFigure(3, texts::losses, CC_CMDITOA(sumOf(m_mail->defReport, "dead")));
    showCut(m_title, m_player->stringForKey("name"), nameWidth);
}

bool PlayerEffectCell::init(const std::vector<BattleReportWarEffect>& effects) {
    constexpr float aroundLines = 60;
    if (!load("BattleReportPlayerInfoCellCCB_1")) return false;
    m_nameText->setString(lang(texts::battleBonuses));
    float y = 0;
    // Each call returns where the next line starts. As y points upwards, the first effect ends up
    // lowest. An effect with `show` set gets a plain number, the others a percentage.
    for (const BattleReportWarEffect& effect : effects)
        y = createContent(effect.name, "+" + CC_ITOA(effect.value) + (effect.show ? "" : "%"), y);
    // If the lines end at y = 118 and the background is 100 high, the growth is 118 + 60 - 100 =
    // 78. The title and its background move up by the same amount to stay at the top edge. Few
    // lines can make the growth negative, and the cell then shrinks.
    const float growth = y + aroundLines - m_sprBG->getContentSize().height;
    growBy(this, growth);
    growBy(m_sprBG, growth);
    raiseBy(m_sprTitleBG, growth);
    raiseBy(m_nameText, growth);
    return true;
}

void PlayerEffectCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_sprBG, m_sprTitleBG, m_nameText, m_nodeList); }

float PlayerEffectCell::createContent(const std::string& left, const std::string& right, float y) {
    constexpr float fontSize = 20, nameWidth = 210, gap = 5;
    CCLabelZD* name = addLabel(m_nodeList, left, fontSize, captionBrown, {20, y});
    // A height of 0 lets a long name wrap to as many lines as it needs, so its height can be
    // measured only after this.
    name->setDimensions(nameWidth, 0);
    const float height = drawnSize(name).height;
    // Moves the middle of the name up so that its lower edge is at y. For y = 29 and a height of
    // 48 the middle is at 53, where the value is placed too, and the next line starts at 29 + 48 +
    // 5 = 82.
    raiseBy(name, height / 2);
    addLabel(m_nodeList, right, fontSize, figureRed, {280, name->getPositionY()}, {1, 0.5f});
    return y + height + gap;
}

// Both `general` and `deeds` are read without a check, so neither may be null.
bool GeneralInfoCell::init(const GeneralInfo* general, const Dictionary* deeds, bool hidesStrength) {
    if (!load("BattleReportGeneralCCB")) return false;
    m_headContainer->addChild(GeneralHeadPic::create(general->generalId, -1, GeneralHeadPic::General));
    m_nameText->setString(CCCommonUtils::getNameById(general->generalId));
    m_lvText->setString(lang(texts::levelNumber, CC_ITOA(general->level)));
    for (CCLabelZD* label : {m_nameText, m_lvText}) label->setColor(CCCommonUtils::getItemColor(general->color));
    m_expText->setString(CC_CMDITOA(deeds->intForKey("exp")));
    m_killText->setString(lang(texts::kills));
    m_killNumText->setString(CC_CMDITOA(deeds->intForKey("kill")));
    m_loseText->setString(lang(texts::losses));
    m_loseNumText->setString(CC_CMDITOA(deeds->intForKey("dead")));
    m_surplusText->setString(lang(texts::survivors));
    m_surplusNumText->setString(CC_CMDITOA(deeds->intForKey("num")));
    // The figures are filled in either way; `hidesStrength` only hides the node `m_forceNode`.
    m_forceNode->setVisible(!hidesStrength);
    return true;
}

void GeneralInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_headContainer, m_forceNode, m_nameText, m_lvText, m_expText, m_killText, m_killNumText, m_loseText,
                 m_loseNumText, m_surplusText, m_surplusNumText);
}

ReportNormalRewardCell* ReportNormalRewardCell::create(int type, int amount, int item, int mode) {
    constexpr float width = 200, height = 40, fontSize = 22;
    constexpr Color3 yellow{253, 255, 103};
    ReportNormalRewardCell* cell = initialised(new ReportNormalRewardCell);
    NineSlice* plate = CCLoadSprite::createScale9Sprite("affair_reward_bg.png");
    plate->setContentSize(width, height);
    cell->addChild(plate);
    // The plate is centred on the cell's origin, so with a width of 200 this puts the icon at x =
    // -100, on the plate's left edge.
    addPicture(cell, prizes()->getPicByType(type, item))->setPositionX(-width / 2);
    addLabel(cell, (mode == withoutPlus ? "" : "+") + CC_CMDITOA(amount), fontSize, yellow, {}, {0.5f, 0.5f});
    return cell;
}

}
