/*
 * Keeps the common part of a profile page up to date: portrait, name, figures and the list whose
 * rows a derived class supplies. `m_other` decides nearly everything: if it is null, the page
 * reads the player's own record in the model and allows changes; otherwise it shows the record it
 * was given. Data that is already there appears in `onEnter`, and `askServer` fetches the rest.
 * Answers are written into the record first, then `updatePlayerInfo` rebuilds the list and the
 * figures from it. The list doesn't exist until the first such update, and `m_list` also serves as
 * the sign that one has happened.
 */
#include "Classes/view/popup/lord/profile/ProfilePage.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/command/lord/ProfileCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/lord/ChangePicPopupView.h"
#include "Classes/view/popup/lord/profile/ChangeNickNameView.h"

namespace game {

namespace {
constexpr float headSide = 115, valueGap = 5, markGap = 20, stillFinger = 10, nameRoom = 370;

// Places the value right behind its caption, which must have its text before it is measured. A
// caption at x = 100 with a text 80 wide puts the value at 185.
void showFigure(CCLabelZD* caption, const char* textId, CCLabelZD* figure, const std::string& value) {
    caption->setString(lang(textId));
    figure->setString(value);
    figure->setPositionX(caption->getPositionX() + caption->getTextSize().width + valueGap);
}
}

bool ProfilePage::initWithLayout(const char* name, PlayerInfo* shown) {
    if (!shown || !LayoutPopup::initWithLayout(name)) return false;
    // Comes before any list is made, because `RefreshContent` takes the list's size from
    // `m_infoList`.
    stretchToWindow({m_infoList, m_infoBg});
    // Compares uids, so passing the player's own record gives the page for the own profile.
    // `isOwn` isn't reliable before this line.
    if (shown->uid != data()->playerInfo.uid) m_other = shown;
    m_changPicSpr->setVisible(isOwn());
    m_nameSpr->setVisible(isOwn());
    if (isOwn()) {
        TapArea::addTo(
            m_nameTouchNode, [this] { openRename(); }, stillFinger);
        TapArea::addTo(m_picTouchNode, [this] { openPortraits(); });
        // Request the profile again after these notifications. "mailListChange" announces new battle reports, among others: a fight may
        // change any value of the profile.
        PageRefresh::addTo(this, {"msg_collect_soldier_add_power", "mailListChange", "msg_effects_change", "NeedSendGetAllianceInfo"});
    }
    askServer();
    return true;
}

void ProfilePage::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_head, m_picTouchNode, m_changPicSpr, m_nameTxt, m_nameTouchNode, m_nameSpr, m_serverTxt, m_serverTxtValue,
                 m_powerTxt, m_powerTxtValue, m_levelTxt, m_levelTxtValue, m_killTxt, m_killTxtValue, m_infoList, m_infoBg);
}

void ProfilePage::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(isOwn() ? texts::myProfile : texts::detailsTitle), HudPlainPage);
    news()->addObserver(this, &ProfilePage::onChangePic, "msg_change_player_pic");
    news()->addObserver(this, &ProfilePage::updatePlayerName, "msg_change_player_NAME");
    news()->addObserver(this, &ProfilePage::enableScroll, "change.pic.remove");
    refreshPlayerData();
    enableScroll(nullptr);
}

void ProfilePage::showKingdom(bool shown) {
    m_serverTxt->setVisible(shown);
    m_serverTxtValue->setVisible(shown);
}

// For the own profile this is the model's record itself, so whatever `onGetPlayerInfoCallback`
// writes is visible to the rest of the game.
PlayerInfo& ProfilePage::player() const { return m_other ? *m_other : data()->playerInfo; }

// Requesting and showing the profile

void ProfilePage::askServer() {
    if (isOwn()) {
        // Success and failure lead to the same update, so the own profile gets its list even if
        // this command fails.
        const auto update = &ProfilePage::updatePlayerInfo;
        (new GetPowerInfoCommand)->sendAndRelease(Outcome(this).granted(update).failed(update));
    }
    Outcome outcome(this);
    // The spinner is for the first load; later requests leave the existing list in view
    // undisturbed.
    if (!m_list) outcome.spinnerOver(m_infoList);
    request::profile(player().uid, outcome.granted(&ProfilePage::onGetPlayerInfoCallback));
}

void ProfilePage::onGetPlayerInfoCallback(Object* answer) {
    auto* profile = dynamic_cast<Dictionary*>(answer);
    // An unusable answer or an error leaves the page and the record as they were.
    if (!profile || profile->has("errorCode")) return;
    player().updateInfo(profile);
    updatePlayerInfo(nullptr);
}

void ProfilePage::updatePlayerInfo(Object*) {
    // The list has to come first: `refreshPlayerData` takes its existence to mean that the number
    // of kills is known.
    RefreshContent();
    refreshPlayerData();
}

void ProfilePage::refreshPlayerData() {
    const PlayerInfo& shown = player();
    // A negative `serverId` leaves the kingdom blank.
    showFigure(m_serverTxt, texts::kingdomOfLord, m_serverTxtValue, shown.serverId < 0 ? "" : std::to_string(shown.serverId));
    showFigure(m_powerTxt, texts::powerOfLord, m_powerTxtValue, CC_CMDITOA(largeNumber(isOwn() ? shown.getTotalPower() : shown.power)));
    showFigure(m_levelTxt, texts::lordLevelPrefix, m_levelTxtValue, std::to_string(shown.level));
    // Before the first update, 0 kills may just mean that the number hasn't arrived, so the value
    // stays blank. Once the list exists, 0 is shown as a real figure.
    const bool isKillKnown = m_list || shown.armyKill;
    showFigure(m_killTxt, texts::killsOfLord, m_killTxtValue, isKillKnown ? CC_CMDITOA(shown.armyKill) : "");
    updatePlayerName();
    showHead();
}

void ProfilePage::RefreshContent() {
    if (!m_list) m_infoList->addChild(m_list = RowList::create(m_infoList->getContentSize()));
    m_list->setRows(initPlayerStats(), 0);
}

// The player's name and portrait

void ProfilePage::updatePlayerName(Object*) {
    m_nameTxt->setString(nameWithAlliance(player().name, player().isInAlliance() ? player().allianceInfo->abbr : ""));
    // Back to full size first, or a short name would keep the reduced scale of a longer one before
    // it.
    m_nameTxt->setScale(1);
    const float width = m_nameTxt->getTextSize().width;
    if (width > nameRoom) m_nameTxt->setScale(nameRoom / width);
    // The mark follows the visible end of the name. A name 200 wide keeps its scale and gives 220;
    // one 500 wide is scaled by 0.74 to fit 370 and gives 390. The touch area runs from the name
    // to the end of the mark.
    const float markLeft = std::min(width, nameRoom) + markGap;
    m_nameSpr->setPositionX(m_nameTxt->getPositionX() + markLeft);
    m_nameTouchNode->setContentSize(markLeft + m_nameSpr->boundingBox().size.width, m_nameTouchNode->getContentSize().height);
}

void ProfilePage::showHead() { PlayerHead::showIn(m_head, headSide, player().getPic(), player().uid, player().picVer); }

void ProfilePage::onChangePic(Object*) { showHead(); }

void ProfilePage::enableScroll(Object*) {
    if (m_list) m_list->setTouchEnabled(true);
}

void ProfilePage::openRename() {
    playTapSound();
    popups()->addPopupView(ChangeNickNameView::create(std::to_string(itemIds::rename)));
}

void ProfilePage::openPortraits() {
    // The list must not scroll beneath the portrait dialog. "change.pic.remove" or the next
    // `onEnter` turns its touches on again.
    if (m_list) m_list->setTouchEnabled(false);
    popups()->addPopupView(ChangePicPopupView::create());
}

}
