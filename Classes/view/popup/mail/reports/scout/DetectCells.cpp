/*
 * Fills the cells that make up a scouting report: the target, the player who scouted, reinforcing
 * players, pictures with a text, generals and researches. The cells derived from ReportCell load a
 * layout first and fill its nodes afterwards, so a failed load ends init before a node is used.
 * AllianceHelpCell has no layout. It places its children downwards from its origin and keeps the
 * height used so far in m_height, from which its two building steps and its owner continue. Taps
 * lead on to the map, a player's page or a list of skills.
 */
#include "Classes/view/popup/mail/reports/scout/DetectCells.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/view/guiExt/GeneralHeadPic.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"
#include "Classes/view/popup/mail/reports/DetectArmyCell.h"
#include "Classes/view/popup/mail/reports/battle/MailBattleDetailView.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

namespace game {

// A null `user` is a valid outcome and not an error: the cell shows m_failNode instead of
// m_palyInfoNode, and init still returns true. Only a layout that can't be loaded makes it fail.
bool DetectPlayerInfoCell::init(Dictionary* user, int pointType) {
    if (!load("DetectPlayerCell")) return false;
    m_user = user;
    m_failNode->setVisible(!user);
    m_palyInfoNode->setVisible(user);
    m_failText->setString(lang(texts::yourScoutsWereTurnedAway));
    if (!user) return true;
    const bool isThrone = pointType == MailInfo::ThroneTarget;
    m_playerTitle->setString(isThrone ? lang(texts::throneScouted) : "");
    addPicture(m_battlePicNode, isThrone ? "Mail_darksoil.png" : "Mail_zhencha_succeed.png");
    showTarget();
    return true;
}

// Targets marked "noDef" have no portrait. They get a building picture, and only if a "level" is
// given, while their name comes from MailContentView. Other targets show their head, alliance and
// level.
void DetectPlayerInfoCell::showTarget() {
    constexpr float headSide = 94, nameWidth = 420;
    if (m_user->has("noDef")) {
        if (m_user->has("level")) addPicture(m_playHeadNode, "territory_building_lv0.png", headSide);
        showCut(m_playName, MailContentView::getPlayerNameFromDetectDict(m_user), nameWidth);
    } else {
        showHeadOf(m_user, m_playHeadNode, headSide);
        showCut(m_playName, nameWithAlliance(m_user->stringForKey("name"), m_user->stringForKey("abbr")), nameWidth);
        if (m_user->has("lv")) m_playLv->setString(lang(texts::levelNumber, CC_ITOA(m_user->intForKey("lv"))));
    }
    // The position is written for both kinds of target. cellTouch tests the same key, so a tap
    // leads to the map only if a position was written here.
    if (m_user->has("pointId")) m_playPoint->setString(plainTileText(m_user->intForKey("pointId"), "  "));
}

void DetectPlayerInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_battlePicNode, m_playerTitle, m_palyInfoNode, m_playHeadNode, m_playName, m_playLv, m_playPoint, m_posBG,
                 m_failNode, m_failText);
}

void DetectPlayerInfoCell::cellTouch(Touch* touch) {
    // `m_user` is null after the scouts were turned away, so it has to be tested before its keys
    // are read.
    if (m_user && m_user->has("pointId") && isTouchInside(m_posBG, touch)) leaveForTile(m_user->intForKey("pointId"));
}

bool DetectedByPlayerCell::init(MailInfo* mail) {
    constexpr float headSide = 80, textWidth = 440, threeLines = 84, tolerance = 20;
    if (!load("DetectedByPlayerCell")) return false;
    m_mail = mail;
    addPicture(m_battlePicNode, "Mail_zhencha_succeed.png");
    PlayerHead::showIn(m_playHeadNode, headSide, mail->pic, mail->fromUid, mail->picVer);
    showCut(m_tipText, mail->showContent, textWidth, threeLines);
    // Without both an id and a name of the sender no tap area is added, so openPlayer can rely on
    // a `fromUid` that isn't empty.
    if (!mail->fromUid.empty() && !mail->fromName.empty())
        TapArea::addTo(
            m_headBG, [this] { openPlayer(); }, tolerance, 1, false);
    return true;
}

void DetectedByPlayerCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_battlePicNode, m_playHeadNode, m_headBG, m_tipText); }

// The player's own id opens the full profile page, any other id a box of actions. If the box can't
// be created, the tap has no effect.
void DetectedByPlayerCell::openPlayer() {
    if (m_mail->fromUid == data()->playerInfo.uid) {
        popups()->openPage(RoleInfoView::create(&data()->playerInfo, 1));
    } else if (PlayerInfoBtnPopUpView* actions = PlayerInfoBtnPopUpView::createBox()) {
        // The mail's `fromName` is a title, such as "Scouts".
        const Dictionary* scout = orEmpty(orEmpty(m_mail->detectedReport)->dictForKey("user"));
        actions->InitCommonBtns(scout->stringForKey("name"), m_mail->fromUid, true);
        popups()->addPopupView(actions);
    }
}

// The order matters: addPlayer sets m_height, and addArmies continues from it. With null `armies`
// the block ends below the portrait.
AllianceHelpCell* AllianceHelpCell::create(const Dictionary* player, const Array* armies) {
    AllianceHelpCell* cell = initialised(new AllianceHelpCell);
    cell->addPlayer(player);
    if (armies) cell->addArmies(armies);
    return cell;
}

void AllianceHelpCell::addPlayer(const Dictionary* player) {
    constexpr float left = 20, gap = 10, fontSize = 24, levelOffset = 300, below = 5;
    constexpr Color3 nameBrown{47, 22, 0}, levelBrown{143, 113, 73};
    Sprite* frame = addPicture(this, "icon_kuang.png");
    const Size size = frame->getContentSize();
    // The frame hangs from the origin, so the content of the block lies at negative y. The name is
    // therefore centred at minus half the frame's height.
    frame->setAnchorPoint(0, 1);
    frame->setPositionX(left);
    PlayerHead::showIn(frame, size.width - gap, player->stringForKey("pic"));

    CCLabelZDTTF* name = CCLabelZDTTF::create("", fontSize);
    // The level starts 300 to the right of the name's start. Cutting the name at 290 keeps a gap
    // of 10 between them.
    showCut(name, nameWithAlliance(player->stringForKey("name"), player->stringForKey("abbr")), levelOffset - gap);
    name->setColor(nameBrown);
    name->setAnchorPoint(0, 0.5f);
    name->setPosition(left + size.width + gap, -size.height / 2);
    addChild(name);
    addLabel(this, lang(texts::levelNumber, "1"), fontSize, levelBrown, name->getPosition() + Point(levelOffset, 0));
    // From here on, m_height is the distance from the origin down to the next free position. A
    // frame 100 high gives 105.
    m_height = static_cast<int>(size.height + below);
}

void AllianceHelpCell::addArmies(const Array* armies) {
    constexpr int belowLine = 25, belowRows = 5;
    NineSlice* line = CCLoadSprite::createScale9Sprite("Mail_line_02.png");
    line->setContentSize(560, 2);
    line->setAnchorPoint(0, 0.5f);
    line->setPosition(10, -m_height);
    addChild(line);
    // With m_height at 105, the line lies at -105 and the rows are counted from 130.
    m_height += belowLine;
    for (const Dictionary* army : entriesOf(armies)) {
        Node* row = DetectArmyCell::create(army->stringForKey("armyId"), army->intForKey("count"), army->boolForKey("about"));
        // The height grows before the row is placed, so a row's origin lies one pitch below the
        // previous one. The pitch is cut to a whole number each time, which keeps the positions in
        // step with the integer m_height.
        m_height += static_cast<int>(DetectArmyCell::pitch);
        row->setPositionY(-m_height);
        addChild(row);
    }
    m_height += belowRows;
}

bool MailItemCell::init(const std::string& text, const std::string& picture, const std::string& abilityId) {
    constexpr float iconSide = 85;
    if (!load("MailItemRender")) return false;
    m_abilityId = abilityId;
    m_nameTxt->setString(text);
    addPicture(m_icon, picture, iconSide);
    // Without an ability the button is disabled, so clickAbilityHandle isn't reached with an empty
    // id.
    m_btn->setEnabled(!abilityId.empty());
    return true;
}

void MailItemCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_btn, m_nameTxt, m_icon);
    layout.selector("clickAbilityHandle", this, &MailItemCell::clickAbilityHandle);
}

void MailItemCell::clickAbilityHandle(Object*, ControlEvent) {
    // An open battle detail view is closed before the skill page opens. The cast gives null for
    // any other current popup, which then stays open.
    if (auto* details = dynamic_cast<MailBattleDetailView*>(popups()->getCurrentPopupView())) popups()->removePopupView(details);
    // The list of skills needs a general, so a temporary one is made. The Ref holds it until the
    // page has been created and opened.
    const Ref<GeneralInfo> lord = adopt(new GeneralInfo);
    lord->setXMLGeneralInfo("240000");
    popups()->openPage(GeneralSkillListPopUpView::create(lord, m_abilityId, ""));
}

bool DetectGeneralInfoCell::init(const Dictionary* general) {
    constexpr float iconSide = 28;
    if (!load("DetectGeneralInfoCellCCB")) return false;
    const std::string id = general->stringForKey("genId");
    const int color = general->intForKey("color");
    m_headContainer->addChild(GeneralHeadPic::create(id, color, GeneralHeadPic::General));
    m_nameText->setString(CCCommonUtils::getNameById(id));
    m_levelText->setString(general->stringForKey("level"));
    m_levelText->setColor(CCCommonUtils::getItemColor(color));
    // The number of soldiers is optional. Without "num" both the army icon and the count stay
    // unset, and the cell is still valid.
    if (!general->has("num")) return true;
    addPicture(m_armyIconContainer, generals()->getGeneralArmyIcon(id), iconSide);
    m_numText->setString(CC_CMDITOA(general->intForKey("num")));
    return true;
}

void DetectGeneralInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_headContainer, m_armyIconContainer, m_levelText, m_nameText, m_numText);
}

bool DetectSiceneInfoCell::init(const Dictionary* science) {
    constexpr float iconSide = 68;
    if (!load("DetectSiceneInfoCellCCB")) return false;
    const std::string id = science->stringForKey("id");
    // The name is looked up by id, while the level is taken from the report as text: level "5"
    // adds " LV 5" to the name.
    m_nameText->setString(CCCommonUtils::getNameById(id) + " LV " + science->stringForKey("level"));
    addPicture(m_iconContainer, CCCommonUtils::getIcon(id), iconSide);
    return true;
}

void DetectSiceneInfoCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_iconContainer, m_nameText); }

}
