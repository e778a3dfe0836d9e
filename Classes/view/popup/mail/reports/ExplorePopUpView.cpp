/*
 * Builds the page for an expedition to ruins: a heading, a sentence on the journey, then a framed
 * section for the finds and one for the losses. init puts the heading into the list before it
 * calls showOrFetch, so the sections that addSections appends come below it. Both sections size
 * their frame, append it and then fill it with rows; a section without entries is left out.
 */
#include "Classes/view/popup/mail/reports/ExplorePopUpView.h"

#include "Classes/Ext/texts.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/guiExt/shortened.h"
#include "Classes/view/popup/mail/reports/DetectBgCell.h"

namespace game {

namespace {
constexpr float fontSize = 22, amountRight = 435, rowLeft = 60, aboveSection = 40;
}

ExploreRewardPreviewCell* ExploreRewardPreviewCell::create(int type, int amount) {
    constexpr float iconSide = 50, middle = 30;
    ExploreRewardPreviewCell* cell = initialised(new ExploreRewardPreviewCell);
    addPicture(cell, prizes()->getPicByType(type, amount), iconSide)->setPositionY(middle);
    addLabel(cell, prizes()->getNameByType(type), fontSize, captionBrown, {40, middle});
    addLabel(cell, CC_CMDITOA(amount), fontSize, figureRed, {amountRight, middle}, {1, 0.5f});
    return cell;
}

ExploreLossPreviewCell* ExploreLossPreviewCell::create(const std::string& armyId, int count) {
    ExploreLossPreviewCell* cell = initialised(new ExploreLossPreviewCell);
    addLabel(cell, CCCommonUtils::getNameById(armyId), fontSize, captionBrown, {20, 0});
    addLabel(cell, CC_CMDITOA(count), fontSize, figureRed, {amountRight, 0}, {1, 0.5f});
    return cell;
}

bool ExplorePopUpView::init(MailInfo* mail) {
    if (!initPage(mail, "ExploreMailView")) return false;
    m_titleText->setString(lang(texts::explorationReport));
    m_totalText->setString(lang(texts::explorationReport));
    addPicture(m_battlePicNode, "Mail_yijitanxian.png");
    append(m_upNode, m_upNode->getContentSize().height);
    showOrFetch();
    return true;
}

void ExplorePopUpView::bindLayout(LayoutBinder& layout) {
    ReportView::bindLayout(layout);
    BIND_MEMBERS(layout, m_upNode, m_battlePicNode, m_titleText, m_totalText, m_contentText);
    // This layout calls the list m_infoContainer; binding it to the inherited m_listContainer lets
    // the code of ReportView use it.
    layout.member("m_infoContainer", m_listContainer);
}

void ExplorePopUpView::addSections() {
    constexpr float bottomMargin = 80;
    constexpr int longestMessage = 100;
    const Point tile = WorldController::getPointByIndex(m_mail->explorePoint);
    const std::string place = lang(texts::ruinsAt) + CC_ITOA(tile.x) + ", " + CC_ITOA(tile.y);
    const std::string journey = lang(texts::yourTroopsExplored, CCCommonUtils::timeLeftToCountDown(m_mail->exploredTime), place);
    // Show the mail's text if the report has no duration and no place.
    m_contentText->setString(m_mail->exploredTime || m_mail->explorePoint ? journey : shortened(m_mail->showContent, longestMessage));
    addGet();
    addLost();
    // The cursor falls as the page grows, so this leaves 80 free below the last section.
    m_cursorY -= bottomMargin;
}

void ExplorePopUpView::addGet() {
    constexpr float pitch = 40;
    const auto finds = entriesOf(m_mail->exploreReward);
    if (finds.empty()) return;
    DetectBgCell* frame = DetectBgCell::create(lang(texts::spoils));
    // The frame must grow before it is appended, since append is given its height. Five finds
    // raise it by (5 − 2) × 40 = 120; one find gives −40, which setBgHeight ignores.
    frame->makeRoomFor(static_cast<int>(finds.size()), pitch);
    append(frame, frame->getBgCellHeight(), aboveSection);
    // Two finds stand at 10 and 50, so a single one goes midway, at 30. Because y rises from row
    // to row, the first find is at the bottom.
    float y = finds.size() == 1 ? 30 : 10;
    for (const Dictionary* find : finds) {
        frame->addRow(ExploreRewardPreviewCell::create(rewardTypeOf(find), rewardValueOf(find)), {rowLeft, y});
        y += pitch;
    }
}

void ExplorePopUpView::addLost() {
    constexpr float pitch = 50;
    const Dictionary* losses = orEmpty(m_mail->exploreTrap);
    // A missing dictionary and an empty one both leave the section out.
    if (!losses->count()) return;
    DetectBgCell* frame = DetectBgCell::create(lang(texts::losses));
    frame->makeRoomFor(static_cast<int>(losses->count()), pitch);
    append(frame, frame->getBgCellHeight(), aboveSection);
    // Here two rows stand at 30 and 80, so a single one goes at 55.
    float y = losses->count() == 1 ? 55 : 30;
    for (const std::string& armyId : losses->keys()) {
        frame->addRow(ExploreLossPreviewCell::create(armyId, losses->intForKey(armyId)), {rowLeft, y});
        y += pitch;
    }
}

}
