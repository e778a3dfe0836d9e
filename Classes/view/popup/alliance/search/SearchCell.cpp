/*
 * Draws one row of the search results: a player, an alliance, or just a tip such as that nothing
 * was found. The layout's nodes are bound first, then `setData` picks what to show by kind and
 * status. While on stage, the row listens for touches itself, darkens under the finger and opens
 * the matching page on a tap.
 */
#include "Classes/view/popup/alliance/search/SearchCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/search/SearchAllianceInfoView.h"
#include "Classes/view/popup/alliance/search/SearchPlayerInfoBtnView.h"

namespace game {

namespace {
constexpr int rowPriority = 3;
constexpr float tapTolerance = 10;
}

SearchCell* SearchCell::create(PlayerSearchInfo* player, AllianceInfo* alliance, Node* list, int status, int kind) {
    SearchCell* cell = initialised(new SearchCell);
    // The data can be set only after `init` succeeded, because it is written into nodes from the
    // layout.
    if (cell) cell->setData(player, alliance, list, status, kind);
    return cell;
}

bool SearchCell::init() {
    const Node* layout = CCBLoadFile("SearchCell", this, this);
    if (layout) setContentSize(layout->getContentSize());
    return layout != nullptr;
}

void SearchCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_playerNode, m_playerIconNode, m_flagBg, m_clickNode1, m_allianceNode, m_allianceIconNode, m_bg, m_clickNode,
                 m_tipLabel, m_playerNameLabel, m_myAlliLabel, m_myAlliNameLabel, m_kingdomLabel, m_alliNameLabel, m_leaderLabel,
                 m_numLabel, m_forceLabel, m_alliLanLabel);
}

void SearchCell::onEnter() {
    TableViewCell::onEnter();
    // The last argument keeps the row from swallowing the touch, so a list around it can still
    // scroll with the same finger.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, rowPriority, false);
}

void SearchCell::onExit() {
    // Without this, the dispatcher would go on calling a row that has left the stage.
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    TableViewCell::onExit();
}

std::string SearchCell::statusText(int status, int kind) {
    // Any kind other than `Players` gets the wording for alliances.
    const bool ofPlayers = kind == Players;
    switch (status) {
        case HasMore: return lang(texts::pullUpForMore);
        case TooMany: return lang(ofPlayers ? texts::morePlayersFound : texts::moreAlliancesFound);
        case Complete: return lang(texts::noMoreResults);
        case NothingFound: return lang(ofPlayers ? texts::noPlayerFound : texts::noAllianceFound);
        case KeyTooShort: return lang(ofPlayers ? texts::playerNameTooShort : texts::allianceNameTooShort, CC_ITOA(shortestKey));
        // Any other status gives an empty tip.
        default: return "";
    }
}

void SearchCell::setData(PlayerSearchInfo* player, AllianceInfo* alliance, Node*, int status, int kind) {
    // The kind decides which object is kept, so at most one of the two is set even if the caller
    // passes both. With neither, both panels stay hidden and only the tip shows.
    m_player = kind == Players ? player : nullptr;
    m_alliance = kind == Alliances ? alliance : nullptr;
    m_tipLabel->setString(statusText(status, kind));
    m_playerNode->setVisible(m_player.get());
    m_allianceNode->setVisible(m_alliance.get());
    // A row that is filled again would otherwise stack a new flag on the old one.
    m_allianceIconNode->removeAllChildren();
    if (m_player) showPlayer();
    if (m_alliance) showAlliance();
    // This comes last so that the newly added picture gets the normal tint as well.
    setPressed(false);
}

void SearchCell::showPlayer() {
    // `setPressed` colours only this node, and cascading passes the tint on to the head inside.
    m_playerIconNode->setCascade(true);
    PlayerHead::showIn(m_playerIconNode, 100, m_player->pic)->setCascade(true);
    m_playerNameLabel->setString(m_player->name);
    m_myAlliLabel->setString(lang(texts::allianceCaption));
    m_myAlliNameLabel->setString(m_player->abbr.empty() ? lang(texts::independent) : m_player->abbr);
    m_flagBg->setDisplayFrame(CCLoadSprite::loadResource("Alliance_Flag_01.png"));
    // A negative server id leaves the prefix without a number, while 0 is shown.
    m_kingdomLabel->setString(lang(texts::kingdomNumberPrefix) + (m_player->serverId >= 0 ? CC_ITOA(m_player->serverId) : ""));
}

void SearchCell::showAlliance() {
    allianceScreens::showName(m_alliNameLabel, *m_alliance, 27, 420);
    m_leaderLabel->setString(lang(texts::leaderOfAlliance, m_alliance->leaderName));
    m_numLabel->setString(CC_ITOA(m_alliance->curMember) + "/" + CC_ITOA(m_alliance->maxMember));
    m_forceLabel->setString(CC_CMDITOAL(m_alliance->fightpower));
    m_alliLanLabel->setString(allianceScreens::languageOf(*m_alliance));
    // The tag lets `setPressed` find the flag again.
    m_allianceIconNode->addChild(AllianceFlagPar::create(m_alliance->getAllianceIcon()), 0, AllianceFlagPar::pictureTag);
}

// Touch handlers

bool SearchCell::isHit(const Touch* touch) const { return isTouchOnShown(m_clickNode1, touch) || isTouchOnShown(m_clickNode, touch); }

void SearchCell::setPressed(bool isPressed) {
    const Color3 tint = isPressed ? Color3{128, 128, 128} : Color3{255, 255, 255};
    m_bg->setColor(tint);
    m_flagBg->setColor(tint);
    m_playerIconNode->setColor(tint);
    // A row without an alliance has no flag here and skips this. The picture to tint sits one
    // level deeper, under the same tag.
    if (Node* flag = m_allianceIconNode->getChildByTag(AllianceFlagPar::pictureTag))
        flag->getChildByTag(AllianceFlagPar::pictureTag)->setColor(tint);
}

bool SearchCell::ccTouchBegan(Touch* touch) {
    setPressed(isHit(touch));
    // Returning true claims the touch. After false, the dispatcher does not report its end to this
    // row.
    return isHit(touch);
}

void SearchCell::ccTouchEnded(Touch* touch) {
    setPressed(false);
    // The finger must lift on the row and within the tolerance of 10, so a drag that scrolls the
    // list opens nothing.
    if (!isHit(touch) || !isTap(touch, tapTolerance)) return;
    playTapSound();
    if (m_player)
        popups()->addPopupView(SearchPlayerInfoBtnView::create(m_player));
    else
        allianceScreens::open(SearchAllianceInfoView::create(m_alliance));
}

}
