/*
 * Shows the alliance's current wars and splits them over two tabs as soon as one of them involves
 * monsters. An answer from the server goes through `updateInfo` into `m_allTeams`, `refresh`
 * removes finished wars and publishes their number, and `showWars` copies the wars of the selected
 * tab into `m_shownTeams`, which the table reads by index. Each `AllianceWarCell` counts down by
 * itself, and its `rowEnded` message leads back to `refresh`, so a finished war disappears without
 * a new request. `AllianceWarHeadCell` draws the small portraits of marches, monsters and free
 * places.
 */
#include "Classes/view/popup/alliance/war/AllianceWarView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/YuanJunInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailView.h"
#include "Classes/view/popup/alliance/war/AllianceWarResultView.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
enum Tab { LordsTab, MonstersTab };
// These names also serve as markers: `AllianceWarHeadCell::init` compares its picture with them to
// tell a free place or a monster from a player's portrait.
constexpr const char *freePicture = "icon_hospital.png", *monsterPicture = "tile_pop_icon21.png";
constexpr float singleHeight = 280, teamHeight = 450;

// Depends on the order of the enumeration: `Rally` and every value after it count as a team, which
// gives the row the larger height and the line of members.
bool isTeam(const AllianceTeamInfo& war) { return war.battleType >= AllianceTeamInfo::Rally; }
bool hasMonsters(const Ref<AllianceTeamInfo>& war) { return war->monsterCount > 0; }

/// Returns the monster's level, from 1 to 3, which selects the frame around the portrait.
int monsterLevel(const std::string& id) {
    // A missing or different property falls through to level 1.
    const std::string kind = CCCommonUtils::getPropById(id, "monster");
    return kind == "heiqishi_1" ? 3 : kind == "heiqishi_2" ? 2 : 1;
}

// A war over a territory whose `territoryStat` is still -1 stays in the list even when its time
// has run out. Any other war ends with its phase.
bool isOver(const Ref<AllianceTeamInfo>& war) {
    const bool isUndecided = war->territoryFlag == "true" && war->territoryStat == -1;
    return !isUndecided && warScreens::phaseOf(*war).kind == warScreens::Phase::Over;
}
}

AllianceWarView* AllianceWarView::create(int tab) { return initialised(new AllianceWarView, tab); }

bool AllianceWarView::init(int tab) {
    if (!load("AllianceWarView")) return false;
    // The tab is only stored here. The tab bar stays hidden until `showWars` knows whether there
    // are wars with monsters.
    m_tabIndex = tab;
    m_bottomNode->setVisible(requireAlliance(texts::needsAnAlliance));
    m_tabNode->setVisible(false);
    fitButtonTitle(m_btnResult, lang(texts::warResults));
    fitButtonTitle(m_tab[LordsTab], lang(texts::lordsTab));
    fitButtonTitle(m_tab[MonstersTab], lang(texts::eventsTitle));
    return true;
}

void AllianceWarView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_tabNode, m_infoTxt, m_btnResult);
    layout.members("m_tab", m_tab);
    layout.selector("onClickResult", this, &AllianceWarView::onClickResult);
    layout.selector("onTabClick", this, &AllianceWarView::onTabClick);
}

void AllianceWarView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::allianceWars), HudPlainPage);
    if (!data()->playerInfo.isInAlliance()) return;
    news()->addObserver(this, &AllianceWarView::refresh, warScreens::rowEnded);
    // The list from an earlier visit is reused only if it has wars and nothing has marked it as
    // outdated. An empty list is requested again on each entry.
    !m_allTeams.empty() && !world()->allianceWarDirty ? refresh() : askServer();
}

// The request carries no handler for its answer: the list arrives as a message. The observer is
// therefore added before sending, and `updateInfo` removes it again, so that one request leads to
// one update.
void AllianceWarView::askServer() {
    if (!data()->playerInfo.isInAlliance()) return;
    news()->addObserver(this, &AllianceWarView::updateInfo, warScreens::listArrived);
    request::allianceWars(Outcome().spinnerOver(m_infoList));
}

void AllianceWarView::updateInfo(Object* answer) {
    news()->removeObserver(this, warScreens::listArrived);
    world()->allianceWarDirty = false;
    m_allTeams = warScreens::warsOf(answer);
    // If all wars involve monsters, the lords' tab would be empty, so the other one is selected.
    // The check for an empty list is needed because `std::all_of` is true for an empty range.
    if (!m_allTeams.empty() && std::all_of(m_allTeams.begin(), m_allTeams.end(), hasMonsters)) m_tabIndex = MonstersTab;
    refresh();
}

// Counts the wars of both tabs, not just the visible ones. The number must be stored before the
// message goes out, so that its receivers find the new value. Wars are removed here before
// `showWars` copies the list, which keeps finished ones out of the table.
void AllianceWarView::refresh(Object*) {
    m_allTeams.erase(std::remove_if(m_allTeams.begin(), m_allTeams.end(), isOver), m_allTeams.end());
    ownAlliance().militaryNum = static_cast<int>(m_allTeams.size());
    post("msg_change_alliance_military_num");
    showWars();
}

void AllianceWarView::showWars() {
    constexpr float heightWithTabs = 615, fullHeight = 710;
    // Without monsters the tabs are pointless, and all wars are listed whatever `m_tabIndex` says.
    // With three wars, one of them against monsters, the first tab lists two and the second one.
    const bool hasTabs = std::any_of(m_allTeams.begin(), m_allTeams.end(), hasMonsters);
    m_tabNode->setVisible(hasTabs);
    selectTab(m_tab, m_tabIndex);
    m_shownTeams.clear();
    for (const auto& war : m_allTeams)
        if (!hasTabs || hasMonsters(war) == (m_tabIndex == MonstersTab)) m_shownTeams.push_back(war);
    // The tab bar takes 95 units from the list, 710 against 615. The size is set before the reload
    // so that the rows are laid out for the new height.
    m_table->setViewSize({m_infoList->getContentSize().width, getExtendHeight() + (hasTabs ? heightWithTabs : fullHeight)});
    m_infoTxt->setString(m_shownTeams.empty() ? lang(texts::nobodyIsFighting) : "");
    reloadInPlace(m_table);
}

void AllianceWarView::onClickResult(Object*, ControlEvent) { allianceScreens::open(AllianceWarResultView::create()); }

void AllianceWarView::onTabClick(Object* sender, ControlEvent) {
    // The tags in the layout must equal the values of `Tab`, 0 for lords and 1 for monsters, since
    // the tag is used as the index.
    m_tabIndex = static_cast<Node*>(sender)->getTag();
    showWars();
    // The old scroll position belonged to the other tab's list.
    m_table->showTop();
}

// Uses the same function as `AllianceWarCell::setData`, so the space reserved by the table matches
// the size of the row.
Size AllianceWarView::tableCellSizeForIndex(TableView*, long index) { return {640, AllianceWarCell::heightOf(*m_shownTeams[index])}; }

TableViewCell* AllianceWarView::tableCellAtIndex(TableView*, long index) { return rowWith<AllianceWarCell>(m_shownTeams[index].get()); }

AllianceWarCell* AllianceWarCell::create(AllianceTeamInfo* war) { return initialised(new AllianceWarCell, war); }

float AllianceWarCell::heightOf(const AllianceTeamInfo& war) { return isTeam(war) ? teamHeight : singleHeight; }

bool AllianceWarCell::init(AllianceTeamInfo* war) {
    if (!CCBLoadFile("NewAllianceWarCell", this, this)) return false;
    m_targetTitle->setString(lang(texts::warTarget));
    // The first sign belongs to the player's side and the third to the opponent's, as in
    // `showSides`. The side is worked out at the time of the tap.
    TapArea::addTo(m_signClick1, [this] { warScreens::blinkAndJump(m_signClick1, (isAttacking() ? attacker() : target()).tile); });
    TapArea::addTo(m_signClick3, [this] { warScreens::blinkAndJump(m_signClick3, (isAttacking() ? target() : attacker()).tile); });
    TapArea::addTo(m_posNode2, [this] { warScreens::blinkAndJump(m_posNode2, m_war->targetId); });
    TapArea::addTo(m_tPosNode, [this] { warScreens::blinkAndJump(m_tPosNode, m_war->targetId); });
    // The tap area goes on the parent because `showHeads` removes all children of the row of heads
    // itself.
    TapArea::addTo(m_teamHeadNode1->getParent(), [this] { onTeamTapped(); });
    setData(war);
    return true;
}

void AllianceWarCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_topNode, m_signClick1, m_signClick3, m_head1, m_head2, m_teamNode2, m_teamHeadNode1, m_posNode2,
                 m_cityIconNode, m_signSpr1, m_signSpr2, m_titleBar, m_sTitleTxt, m_sStatusTxt, m_sTxt1, m_sTxt2, m_sTxt3, m_sTxt4,
                 m_targetTitle, m_teamTargetPosTxt1, m_targetNode, m_teamStatusTxt, m_teamAction1, m_territoryNode, m_tHeadNode2,
                 m_tPosNode, m_tPicNode, m_tTitleTxt, m_tStatusTxt, m_tTimeTxt, m_tNameTxt, m_tTargetTxt, m_tCoordTxt, m_tNumTxt);
}

// A siege uses a separate part of the layout and hides all the others, so the function stops after
// `showTerritory`. The visibility is set in both directions, because the cell may have shown
// another kind of war before.
void AllianceWarCell::setData(AllianceTeamInfo* war) {
    constexpr float gap = 6;
    m_war = war;
    setContentSize(640, heightOf(*war));
    // The background is 6 shorter than the row, which leaves a gap to the next one: 444 of 450 for
    // a team.
    m_bg->setContentSize(m_bg->getContentSize().width, heightOf(*war) - gap);
    const bool isSiege = warScreens::isSiege(*war);
    m_territoryNode->setVisible(isSiege);
    m_topNode->setVisible(!isSiege);
    m_targetNode->setVisible(!isSiege);
    m_teamNode2->setVisible(!isSiege && isTeam(*war));
    if (isSiege) return showTerritory();
    // Keeps the upper part at the top edge. A team's row raises it by 450 - 280 = 170 and frees
    // the space below for the members, a single march leaves it at 0.
    m_topNode->setPositionY(heightOf(*war) - singleHeight);
    m_titleBar->setSpriteFrame(CCLoadSprite::loadResource(isAttacking() ? "Allance_team_jindutiao01.png" : "Allance_team_jindutiao02.png"));
    m_sTitleTxt->setString(lang(warScreens::titleOf(*war)));
    showSides();
    showTarget();
    m_teamAction1->setString(!isTeam(*war) ? "" : lang(isAttacking() ? texts::rally : texts::ourDefence));
    if (isTeam(*war)) showHeads(m_teamHeadNode1);
}

// Places the player's side on the left and the opponent on the right. Whether a side attacks
// decides its sign and its data, and only the attacker can be drawn as a monster.
void AllianceWarCell::showSides() {
    const auto show = [this](bool isAttacker, Node* head, Sprite* sign, CCLabelZD* name, CCLabelZD* place) {
        constexpr int longestName = 15, kept = 14;
        constexpr float side = 108, smallSide = 61;
        const Party party = isAttacker ? attacker() : target();
        const bool isMonster = isAttacker && m_war->monsterCount > 0;
        head->removeAllChildren();
        // The monster's cell is built for a side of 61, so it is enlarged by 108 / 61, about 1.77.
        // A player's portrait is created at 108 and needs the scale back at 1.
        head->setScale(isMonster ? side / smallSide : 1);
        if (isMonster)
            head->addChild(AllianceWarHeadCell::create(monsterPicture, "", 0, monsterLevel(party.uid)));
        else
            PlayerHead::showIn(head, side, party.pic, party.uid, party.picVer);
        sign->setDisplayFrame(
            CCLoadSprite::loadResource(isAttacker ? "icon_Allance_team_attack01.png" : "icon_Allance_team_defense02.png"));
        name->setString(shortened(nameWithAlliance(party.name, party.abbr), longestName, kept));
        place->setString(cooperation::coordinatesOf(party.tile));
    };
    show(isAttacking(), m_head1, m_signSpr1, m_sTxt1, m_sTxt2);
    show(!isAttacking(), m_head2, m_signSpr2, m_sTxt3, m_sTxt4);
}

/// Shows the target: for a rally, beside the members; for a single march, smaller and between the two sides.
void AllianceWarCell::showTarget() {
    constexpr Point besideMembers{540, 100}, betweenSides{320, 160};
    m_targetNode->setPosition(isTeam(*m_war) ? besideMembers : betweenSides);
    m_targetNode->setScale(isTeam(*m_war) ? 1 : 0.8f);
    m_teamTargetPosTxt1->setString(cooperation::coordinatesOf(m_war->targetId));
    warScreens::showCity(m_cityIconNode, m_war->targetCityLevel);
}

void AllianceWarCell::showTerritory() {
    constexpr int longestName = 13, kept = 12;
    // Centres the siege part vertically: it moves up by 85 in a row of 450 and by 0 in one of 280.
    m_territoryNode->setPositionY((heightOf(*m_war) - singleHeight) / 2);
    m_tTitleTxt->setString(lang(warScreens::titleOf(*m_war)));
    m_tStatusTxt->setString(lang(texts::underSiege));
    m_tNameTxt->setString(nameWithAlliance(m_war->attackName, m_war->attackAAbb));
    m_tTargetTxt->setString(shortened(nameWithAlliance(m_war->territoryName, m_war->territoryAlAbbr), longestName, kept));
    m_tCoordTxt->setString(cooperation::coordinatesOf(m_war->targetId));
    showPictureIn(m_tPicNode, "territory_building_lv0.png", 120);
    m_tNumTxt->setString(lang(texts::marches) + ": " + CC_ITOA(showHeads(m_tHeadNode2)));
}

// Draws up to five marches, then a free place if the war can still take members. Three members
// below the limit give three portraits and a free place at 3 * 72.2 = 216.6. The free place is not
// included in the returned number.
int AllianceWarCell::showHeads(Node* row) {
    constexpr int mostHeads = 5;
    constexpr float step = 72.2f;
    const int members = static_cast<int>(m_war->member.size()), shown = std::min(mostHeads, members);
    const int heads = shown + (members < warScreens::memberLimit());
    row->removeAllChildren();
    for (int i = 0; i < heads; ++i) {
        // A null march stands for the free place, which is the last head.
        const YuanJunInfo* march = i < shown ? m_war->member[i].get() : nullptr;
        Node* head = !march                    ? AllianceWarHeadCell::create(freePicture)
                     : m_war->monsterCount > 0 ? AllianceWarHeadCell::create(monsterPicture, "", 0, monsterLevel(march->uid))
                                               : AllianceWarHeadCell::create(march->pic, march->uid, march->picVer);
        head->setPositionX(step * static_cast<float>(i));
        row->addChild(head);
    }
    return shown;
}

void AllianceWarCell::showTime() {
    const warScreens::Phase phase = warScreens::phaseOf(*m_war);
    // The nodes filled below are hidden during a siege, so only its own time label is updated.
    if (warScreens::isSiege(*m_war)) return m_tTimeTxt->setString(CC_SECTOA(std::max(0, phase.left)));
    m_sStatusTxt->setString(phase.text());
    // While the team marches, members that are still on their way to it are left out: four marches
    // with one of them on its way give 3. In every other phase all members count.
    const auto takesPart = [&](const auto& march) { return phase.kind != warScreens::Phase::Marching || !warScreens::isOnItsWay(*march); };
    m_teamStatusTxt->setString(lang(texts::marches) + ": " + CC_ITOA(std::count_if(m_war->member.begin(), m_war->member.end(), takesPart)));
}

// The details open after the bounce, 0.21 seconds in total. Stopping the running actions cancels
// an opening that is still pending, so a quick second tap restarts the animation and does not open
// two screens. The callback holds its own reference to the war and does not use the row.
void AllianceWarCell::onTeamTapped() {
    Callback* open = Callback::create([war = m_war](Object*) { allianceScreens::open(AllianceWarDetailView::create(war)); });
    m_teamNode2->stopAllActions();
    m_teamNode2->runAction(Sequence::create(ScaleTo::create(0.05f, 1, 1.2f), ScaleTo::create(0.07f, 1, 0.8f), ScaleTo::create(0.04f, 1),
                                            DelayTime::create(0.05f), open));
}

AllianceWarHeadCell* AllianceWarHeadCell::create(const std::string& picture, const std::string& uid, int pictureVersion, int level) {
    return initialised(new AllianceWarHeadCell, picture, uid, pictureVersion, level);
}

bool AllianceWarHeadCell::init(const std::string& picture, const std::string& uid, int pictureVersion, int level) {
    constexpr float side = 61;
    if (!CCBLoadFile("AllianceWarHeadCell", this, this)) return false;
    if (picture == freePicture || picture == monsterPicture)
        showPictureIn(m_iconNode, picture, side);
    else
        PlayerHead::showIn(m_iconNode, side, picture, uid, pictureVersion);
    // Only monsters with a level get a frame. Free places and players are finished here.
    if (level <= 0 || picture != monsterPicture) return true;
    // Negative orders place both pictures behind the portrait, with the frame at -1 above the
    // background at -2. They may be 2 larger than the portrait, so that a rim stays visible.
    const auto addBehind = [this](const std::string& name, int z) {
        m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(name), side + 2), z);
    };
    // Levels 2 and 3 share frame picture 3 and differ only in the background colour below, 1 and
    // 0. Level 1 uses picture 1 with colour 3.
    addBehind("Activty_icon_BG" + CC_ITOA(level == 2 ? 3 : level) + ".png", -1);
    addBehind(CCCommonUtils::getToolBgByColor(level == 3 ? 0 : level == 2 ? 1 : 3), -2);
    return true;
}

void AllianceWarHeadCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_iconNode); }

}
