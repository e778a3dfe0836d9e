/*
 * Builds the body of an opened report as one column of cells. initBody picks the builder for the
 * mail's type, and the builder appends its cells from top to bottom. m_totalHeight is the state
 * they share: it holds the depth reached so far, so cells must be added in the order in which they
 * are to appear. Grouped reports loop over their entries and put a title before later ones. Single
 * reports choose between a full cell and a line of text.
 */
#include "Classes/Ext/texts.h"
#include "Classes/model/mail/notices.h"
#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/content/MailContentCell.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "Classes/view/popup/mail/reports/content/MailPlainCells.h"
#include "Classes/view/popup/mail/reports/content/MailResCell.h"
#include "Classes/view/popup/mail/reports/content/MailScoutCell.h"
#include "Classes/view/popup/mail/reports/content/MailTroopCells.h"

namespace game {

// This file contains the functions that fill the list, one for each type of report.

namespace {
constexpr float gap = 10, wideGap = 15, wordsWidth = 540;
constexpr Color3 noticeGold{254, 220, 165}, scoutBrown{162, 123, 72};
}

// Every cell must be hung with the current m_totalHeight, because hangRow advances it by the
// cell's own height. The gap is added first, so it ends up above the cell and not below it.
void MailContentView::addCell(Node* cell, float gapAbove) {
    m_totalHeight += gapAbove;
    hangRow(m_contentNode, cell, m_totalHeight);
}

void MailContentView::initLabelWords(const std::string& words, Color3 color) {
    // The width is fixed at 540 so that long text wraps. The height of 0 sets no limit, so the
    // label grows with its number of lines.
    constexpr float fontSize = 20;
    // Use the system font, because a game master may write in any script.
    CCLabelZDTTF* label = CCLabelZDTTF::create(words, fontSize, {wordsWidth, 0}, TextAlign::Left, VerticalAlign::Top);
    label->setColor(color);
    addCell(label);
}

// A system notice is handled first because it has no banner. The other types get the banner and
// then their own body.
void MailContentView::initBody() {
    if (m_mailInfo->type == MailInfo::System) return initSystemReport();
    // This check relies on the order of the enumerators: the types with a body must lie between
    // Monsters and ResourceHelp. A mail outside that range leaves the list empty, without even a
    // banner.
    if (m_mailInfo->type < MailInfo::Monsters || m_mailInfo->type > MailInfo::ResourceHelp) return;
    addCell(MailPicCell::create(m_mailInfo));
    switch (m_mailInfo->type) {
        case MailInfo::Monsters: return initMonsterReport();
        case MailInfo::Occupation: return initOccupyReport();
        case MailInfo::Gathered: return initResourceReport();
        case MailInfo::Battle: return initFightReport();
        case MailInfo::Scouting: return initDetectReport();
        case MailInfo::Scouted: return initDetectedReport();
        // The range check above has already removed foreign types, so what arrives here is a type
        // in the range without a case of its own, such as ResourceHelp.
        default: initDeliveries();
    }
}

void MailContentView::initSystemReport() {
    const Dictionary* notice = orEmpty(m_mailInfo->sysDict);
    m_totalHeight += gap;
    if (m_mailInfo->sysDict) initSystemMessage(notice);
    m_totalHeight += gap;
    // A notice without rewards ends here, so it gets neither the reward block nor the button.
    if (!countOf(notice->arrayForKey("rewardList"))) return;
    addCell(MailContentCell::create(m_mailInfo), gap);
    MailButtonCell* collect = MailButtonCell::create(m_mailInfo);
    // The argument says whether the reward is already collected, not whether the button works:
    // passing true disables it.
    collect->setButtonEnabled(isRewardTaken());
    addCell(collect, gap);
}

// The subtype decides how the text is made; an unlisted subtype adds nothing. A game master's own
// words appear in the default colour, the translated messages in gold.
void MailContentView::initSystemMessage(const Dictionary* notice) {
    using namespace notices;
    const std::string id = notice->stringForKey("messageId");
    switch (notice->intForKey("subtype")) {
        case FromGameMaster:
            if (const std::string words = notice->stringForKey("gmcontent"); !words.empty()) return initLabelWords(words);
            // Without words of its own, the notice is shown like a plain one, by its messageId.
            [[fallthrough]];
        case Plain:
        case ForPurchase:
        case Simple: return initLabelWords(lang(id), noticeGold);
        case WithCityLevel: return initLabelWords(lang(id, CC_ITOA(notice->intForKey("citylv"))), noticeGold);
        // Such a notice may also carry a king, so control goes on to the next case. Without
        // "throneKingData" that step adds nothing.
        case WithArguments: initLabelWords(filledText(id, notice->arrayForKey("msgargs")), noticeGold); [[fallthrough]];
        case NewKing: initThroneKingData(notice);
    }
}

// Adds a line with the king's name filled into the message, then the king's cell. A notice without
// king data is left as it is.
void MailContentView::initThroneKingData(const Dictionary* notice) {
    const Dictionary* king = notice->dictForKey("throneKingData");
    if (!king) return;
    initLabelWords(lang(notice->stringForKey("messageId"), king->stringForKey("kingName")), noticeGold);
    addCell(ThroneKingCell::create(king));
}

void MailContentView::addEntryTitle(const MailEntryInfo& entry, const std::string& name) {
    // The first entry gets no title. The test compares addresses, not contents, so callers must
    // pass the object held in the mail's own list; a copy of the first entry would get a title.
    if (&entry != firstEntryOf<MailEntryInfo>(m_mailInfo))
        addCell(MailContentTitleCell::create(name, CCCommonUtils::timeStampToDate(entry.createTime)), wideGap);
}

void MailContentView::initMonsterReport() {
    const auto* group = dynamic_cast<MailMonsterCellInfo*>(m_mailInfo.get());
    // If the mail is not of the expected class, the cast gives null and the loop never starts.
    // Only the banner is shown then.
    for (int i = 0; group && i < countOf(group->monsters); ++i) {
        const auto* fight = group->monsters->at<MailMonsterInfo>(i);
        addEntryTitle(*fight, monsterTitle(fight->monsterId));
        // There was no fight if the monster had gone, so a line of text takes the place of the
        // result block.
        if (fight->fightResult == MailMonsterInfo::Gone)
            initLabelWords(lang(texts::namedMonsterWasGone, CCCommonUtils::getNameById(fight->monsterId)));
        else
            addCell(MailContentCell::create(m_mailInfo, fight), gap);
    }
}

void MailContentView::initDeliveries() {
    const auto* group = dynamic_cast<MailResourceHelpCellInfo*>(m_mailInfo.get());
    for (int i = 0; group && i < countOf(group->helps); ++i) {
        const auto* delivery = group->helps->at<MailResourceHelpInfo>(i);
        addEntryTitle(*delivery, delivery->fromName);
        addCell(MailContentCell::create(m_mailInfo, delivery), gap);
    }
}

void MailContentView::initOccupyReport() {
    addCell(createStatusLine(), gap);
    // Without a user entry the report ends after the status line. Otherwise "result" decides
    // between the stationed troops and a line saying that the place was taken.
    if (!m_mailInfo->occupyUser) return;
    m_totalHeight += gap;
    if (m_mailInfo->occupyUser->boolForKey("result"))
        initOccupyArmy();
    else
        initLabelWords(lang(texts::placeAlreadyTaken));
}

void MailContentView::initOccupyArmy() {
    std::vector<Node*> cells;
    for (const Dictionary* kind : entriesOf(m_mailInfo->occupyArms)) {
        MailSoldierCell* cell = MailSoldierCell::create(kind->stringForKey("armyId"), kind->intForKey("armyNum"), false);
        cell->setBgVisible(true);
        cells.push_back(cell);
    }
    // The cells stand in two columns. The first cell's size serves for the whole grid, which is
    // why an empty list has to be skipped.
    if (!cells.empty()) hangGrid(m_contentNode, cells, cells[0]->getContentSize(), 2, m_totalHeight);
}

void MailContentView::initResourceReport() {
    constexpr float belowEntry = 30;
    m_totalHeight += gap;
    const auto* group = dynamic_cast<MailResourceCellInfo*>(m_mailInfo.get());
    for (int i = 0; group && i < countOf(group->collects); ++i) {
        addCell(MailResCell::create(group->collects->at<MailResourceInfo>(i)));
        // The space goes below each trip, so the last one also leaves 30 free beneath it.
        m_totalHeight += belowEntry;
    }
}

void MailContentView::initFightReport() {
    const MailInfo* mail = m_mailInfo;
    // This holds only for a lost attack on a city with far too few troops. With a "defmaxarmy" of
    // 50000 the limit is 5000: an army of 4999 gets the short message, one of 5000 the normal
    // report.
    const bool wipedOut = wasOutnumbered(mail) && mail->ifAttack && !mail->ifWin && mail->pointType == MailInfo::CityTarget;
    if (wipedOut || mail->situationTwo) {
        m_totalHeight += wideGap;
        // If both conditions hold, the message about the lost troops wins. Returning here also
        // leaves out the button for the battle details.
        return initLabelWords(lang(wipedOut ? texts::noTroopsCameBack : texts::cityWasProtected));
    }
    addCell(MailContentCell::create(m_mailInfo), gap);
    addCell(MailButtonCell::create(m_mailInfo), gap);
}

void MailContentView::initDetectReport() {
    enum Result { Seen = 1, Shielded, TurnedAway };
    // Results 1 to 3 have their own case. Any other number, such as 0, counts as an empty target,
    // and only then does the throne get a different text from other places.
    switch (orEmpty(m_mailInfo->detectReport)->intForKey("result")) {
        case Seen: return addCell(MailContentCell::create(m_mailInfo));
        case Shielded: return initLabelWords(lang(texts::scoutTargetIsProtected), scoutBrown);
        case TurnedAway: return initLabelWords(lang(texts::yourScoutsWereTurnedAway), scoutBrown);
        default:
            initLabelWords(
                lang(m_mailInfo->pointType == MailInfo::ThroneTarget ? texts::nobodyHoldsThrone : texts::scoutsFoundPlaceDeserted),
                scoutBrown);
    }
}

void MailContentView::initDetectedReport() {
    const Dictionary* scout = scoutedUserOf(m_mailInfo);
    // Without the scouting player there is nobody to name, so only the banner remains.
    if (!scout) return;
    m_totalHeight += gap;
    if (getDetectResultFromDetectDict(scout))
        addCell(MailScoutCell::create(m_mailInfo));
    else
        initLabelWords(lang(texts::playerTriedToScoutYou, getPlayerNameFromDetectDict(scout)), scoutBrown);
}

}
