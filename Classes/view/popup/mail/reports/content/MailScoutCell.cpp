/*
 * Fills one layout from either of two sources, a scouting mail or a resource delivery, with the
 * other player's portrait, shortened name and a tile to tap. Both init overloads load the layout
 * first, because the later steps write to the members that it binds. A mail of type Scouted also
 * gets a line that tells what kind of place was scouted.
 */
#include "Classes/view/popup/mail/reports/content/MailScoutCell.h"

#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"

namespace game {

namespace {
constexpr float headSide = 123, nameWidth = 390;
}

bool MailScoutCell::init(const MailInfo* mail) {
    if (!load("MailScoutCell")) return false;
    // A mail without a user still gives a valid cell; portrait, name and tile then stay as the
    // layout has them.
    if (const Dictionary* user = MailContentView::scoutedUserOf(mail)) showUser(user);
    if (mail->type == MailInfo::Scouted) showWhatWasScouted(mail->pointType);
    return true;
}

bool MailScoutCell::init(const MailResourceHelpInfo& delivery) {
    if (!load("MailScoutCell")) return false;
    PlayerHead::showIn(m_picNode, headSide, delivery.pic);
    showCut(m_nameLabel, delivery.fromName, nameWidth);
    setPosPoint(delivery.pointId);
    return true;
}

void MailScoutCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_contentText, m_posText, m_underlineSpr, m_pointNode);
}

void MailScoutCell::showUser(const Dictionary* user) {
    showHeadOf(user, m_picNode, headSide);
    showCut(m_nameLabel, MailContentView::getPlayerNameFromDetectDict(user), nameWidth);
    if (user->has("pointId")) setPosPoint(user->intForKey("pointId"));
}

void MailScoutCell::showWhatWasScouted(int pointType) {
    constexpr float lineHeight = 30;
    // Every type other than city and mine is worded as a camp.
    const char* target = pointType == MailInfo::CityTarget   ? texts::scoutedCity
                         : pointType == MailInfo::MineTarget ? texts::scoutedMine
                                                             : texts::scoutedCamp;
    m_contentText->setString(lang(texts::playerScoutedYourPlace, "", lang(target)));
    m_contentText->setVisible(true);
    // The link's three parts move by the same amount to stay together. The move is relative, so a
    // second call would raise them again.
    for (Node* link : std::initializer_list<Node*>{m_pointNode, m_posText, m_underlineSpr}) raiseBy(link, lineHeight);
}

void MailScoutCell::setPosPoint(int tileIndex) {
    showTileLink(tileText(tileIndex), m_posText, m_underlineSpr);
    // The tap area takes the width of the drawn text, so the text has to be set first.
    setWidth(m_pointNode, drawnSize(m_posText).width);
    linkToTile(m_pointNode, tileIndex);
}

}
