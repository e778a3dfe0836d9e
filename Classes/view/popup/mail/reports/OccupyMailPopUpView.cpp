/*
 * Builds the page about troops sent to occupy a tile, and a separate cell that shows one general.
 * The page moves a single block from the layout into the list, then fills it from the mail: a
 * picture and a sentence, the occupying player if there is one, and either a table of troops or a
 * notice that no camp was pitched. The block has a fixed height at first, and the table enlarges
 * it and moves the list's cursor to match.
 */
#include "Classes/view/popup/mail/reports/OccupyMailPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/view/guiExt/GeneralHeadPic.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/mail/reports/DetectArmyCell.h"

namespace game {

OccupyMailGeneralCell* OccupyMailGeneralCell::create(const std::string& generalId, int troops, int color, int level) {
    OccupyMailGeneralCell* cell = initialised(new OccupyMailGeneralCell);
    const Node* layout = CCBLoadFile("OccupyMailGeneralCCB", cell, cell);
    if (!layout) return nullptr;
    cell->setContentSize(layout->getContentSize());
    cell->setData(generalId, troops, color, level);
    return cell;
}

void OccupyMailGeneralCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_nameText, m_lvText, m_numText, m_headContainer); }

void OccupyMailGeneralCell::setData(const std::string& generalId, int troops, int color, int level) {
    m_nameText->setString(CCCommonUtils::getNameById(generalId));
    m_lvText->setString(lang(texts::levelNumber, CC_ITOA(level)));
    m_numText->setString(CC_CMDITOA(troops));
    // Without this, a second call would put a new head on top of the old one.
    m_headContainer->removeAllChildren();
    m_headContainer->addChild(GeneralHeadPic::create(generalId, color, GeneralHeadPic::General));
}

bool OccupyMailPopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "OccupyMailCCB")) return false;
    m_titleText->setString(lang(texts::campReport));
    m_moveNode->removeFromParent();
    showOrFetch();
    return true;
}

void OccupyMailPopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_titleText, m_moveNode, m_battlePicNode, m_occupyText, m_playerNode, m_picHeadNode, m_palyName, m_playLv,
                 m_failNode, m_failText, m_listBG, m_kuangBG, m_armsListNode, m_armsName, m_armsNun);
    layout.selector("onBtnPosClick", this, &OccupyMailPopUpView::onBtnPosClick);
}

// The army part has four outcomes. A throne, or a mail without an `occupyArms` list, gets only a
// shorter background, even if a throne mail does list troops. A list with entries becomes the
// table. An empty list means failure if there is no `occupyUser` either; with a user, nothing more
// is added.
void OccupyMailPopUpView::addSections() {
    constexpr float withoutArmy = 430;
    const bool isThrone = m_mail->pointType == MailInfo::ThroneTarget;
    const Point tile = WorldController::getPointByIndex(m_mail->occupyPointId);
    append(m_moveNode, m_moveNode->getContentSize().height);
    addPicture(m_battlePicNode, isThrone ? "Mail_darksoil.png" : "Mail_zhaying_succeed.png");
    m_occupyText->setString(isThrone ? lang(texts::youOccupyThrone) : lang(texts::yourTroopsCampAt, "", CC_ITOA(tile.x), CC_ITOA(tile.y)));
    showPlayer();
    if (isThrone || !m_mail->occupyArms)
        setHeight(m_listBG, withoutArmy);
    else if (countOf(m_mail->occupyArms))
        showArmy();
    else if (!m_mail->occupyUser)
        showFailure();
}

void OccupyMailPopUpView::showPlayer() {
    constexpr float headSide = 92, nameWidth = 420;
    const Dictionary* user = m_mail->occupyUser;
    m_playerNode->setVisible(user);
    if (!user) return;
    showCut(m_palyName, user->stringForKey("name"), nameWidth);
    m_playLv->setString(lang(texts::levelNumber, CC_ITOA(user->intForKey("lv"))));
    showHeadOf(user, m_picHeadNode, headSide);
}

void OccupyMailPopUpView::showArmy() {
    constexpr float playerHeight = 100;
    m_armsName->setString(lang(texts::troops));
    m_armsNun->setString(lang(texts::numberOfTroops));
    m_kuangBG->setVisible(true);
    // Without an occupying player the row above the table is hidden, so the table moves up by that
    // row's height to close the hole.
    if (!m_mail->occupyUser)
        for (Node* node : std::initializer_list<Node*>{m_kuangBG, m_armsName, m_armsNun, m_armsListNode}) raiseBy(node, playerHeight);
    float way = 0;
    for (const Dictionary* kind : entriesOf(m_mail->occupyArms)) {
        Node* row = DetectArmyCell::create(kind->stringForKey("armyId"), kind->intForKey("armyNum"), false);
        row->setPositionY(-way);
        m_armsListNode->addChild(row);
        way += DetectArmyCell::pitch;
    }
    // The backgrounds already have room for one row, so three rows add only two pitches. The lower
    // bound of 0 keeps them from shrinking if the loop made no row.
    const float growth = std::max(0.0f, way - DetectArmyCell::pitch);
    growBy(m_kuangBG, growth);
    growBy(m_listBG, growth);
    m_cursorY -= growth;
}

void OccupyMailPopUpView::showFailure() {
    m_failNode->setVisible(true);
    m_failText->setString(lang(texts::troopsFoundNobody));
    // Replaces the sentence that `addSections` has already set, so this method has to run after
    // it.
    m_occupyText->setString(lang(texts::noCampPitched));
}

void OccupyMailPopUpView::onBtnPosClick(Object*, ControlEvent) { jumpToTile(m_mail->occupyPointId, true); }

}
