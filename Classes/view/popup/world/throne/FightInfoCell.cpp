/*
 * Turns records of throne battles and past kings into FightInfo values and shows them as rows of a
 * table. ofFight and ofKing read a record, heightOf gives the height its row needs, and setData
 * fills a cell, switching between two layouts because a reused cell may have shown the other kind.
 * showFight places its contents by heightOf too, so the measured height and the drawn row agree.
 */
#include "Classes/view/popup/world/throne/FightInfoCell.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "engine/text/RichText.h"

namespace game {

namespace {
constexpr float kingHeight = 131, leastSentenceHeight = 56, timeLineHeight = 48;
constexpr std::size_t dateLength = 10;

// Shared by heightOf and the cell's own label, so that text wraps at the same width of 480 when it
// is measured and when it is drawn.
RichLabel* makeSentence(const std::string& text) { return RichLabel::create(text, "Helvetica", 20, {480, 0}); }

std::string fighter(const Dictionary* row, const std::string& side) {
    const std::string name = nameWithAlliance(row->stringForKey(side + "Name"), row->stringForKey(side + "AlnName"));
    // The name is escaped so that brackets typed by a player are shown as text and not read as
    // colour tags.
    return "[color=ff158599]" + RichText::escaped(name) + "[/color]";
}

std::string sentenceOf(const Dictionary* row) {
    const std::string attacker = fighter(row, "atk"), defender = fighter(row, "def");
    switch (row->intForKey("type")) {
        case 0: return lang(texts::playerTookThrone, attacker);
        case 1: return lang(texts::playerHeldThrone, defender, attacker);
        case 2: return lang(texts::playerWasCrowned, attacker);
        case 3: return lang(texts::playerDrivenFromThrone, attacker, defender);
        default: return "";
    }
}
}

FightInfo FightInfo::ofFight(const Dictionary* row) {
    FightInfo fight;
    fight.time = row->intForKey("time");
    fight.text = sentenceOf(row);
    return fight;
}

FightInfo FightInfo::ofKing(const Dictionary* row) {
    FightInfo king;
    king.kind = King;
    take(row, "kTime", king.time);
    take(row, "kPic", king.pic);
    take(row, "kPicVer", king.picVer);
    take(row, "kPeriodId", king.period);
    take(row, "kAbbr", king.abbr);
    take(row, "kName", king.name);
    take(row, "kUid", king.uid);
    return king;
}

bool FightInfoCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("FightInfoCellCCB", this, this)) return false;
    m_sentence = makeSentence("");
    m_sentence->setAnchorPoint(0, 1);
    m_sentence->setColor({216, 196, 154});
    // The label hangs from its top left corner, so longer text grows downwards from m_moveNode,
    // which showFight puts at the top of the row.
    m_sentence->setPosition(24, -38);
    m_moveNode->addChild(m_sentence);
    return true;
}

void FightInfoCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_timeTxt, m_txt1, m_txt2, m_txt3, m_moveNode, m_icon, m_historyNode, m_kingNode);
}

float FightInfoCell::heightOf(const FightInfo& info) {
    if (info.kind == FightInfo::King) return kingHeight;
    // Text 75 high gives 75 + 6 + 48 = 129. Text 20 high gives 26, which is raised to 56, so the
    // row is 104.
    return std::max(leastSentenceHeight, makeSentence(info.text)->getTextSize().height + 6) + timeLineHeight;
}

void FightInfoCell::setData(const FightInfo& info, int) {
    const bool isKing = info.kind == FightInfo::King;
    m_kingNode->setVisible(isKing);
    m_historyNode->setVisible(!isKing);
    isKing ? showKing(info) : showFight(info);
}

void FightInfoCell::showKing(const FightInfo& king) {
    m_txt1->setString(lang(texts::reignNumber, CC_ITOA(king.period)));
    m_txt2->setString(lang(texts::crownedOn, CCCommonUtils::timeStampToYMD(king.time)));
    m_txt3->setString(nameWithAlliance(king.name, king.abbr));
    // A picture number of 0 passes on an empty picture name, still with the king's uid and picVer.
    const int picture = text::toInt(king.pic);
    PlayerHead::showIn(m_icon, 100, picture ? CCCommonUtils::getPicByIndex(picture) : "", king.uid, king.picVer);
}

void FightInfoCell::showFight(const FightInfo& fight) {
    const std::string when = CCCommonUtils::timeStampToDHM(fight.time);
    // Compares the first ten characters, the date, with those of the present moment. A battle from
    // today then shows just its time.
    const bool isToday = when.compare(0, dateLength, CCCommonUtils::timeStampToDHM(now()), 0, dateLength) == 0;
    m_timeTxt->setString(isToday ? CCCommonUtils::timeStampToHour(fight.time) : when);
    m_sentence->setString(fight.text);
    m_moveNode->setPositionY(heightOf(fight));
}

}
