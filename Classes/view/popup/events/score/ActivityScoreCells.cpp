/*
 * Fills the table rows of the score events: one kind for the ways to earn points and two for
 * places in a ranking. The two ranking rows differ only in their layout and share
 * EventPlaceRow::setData, which runs on creation and again whenever a table reuses a cell.
 */
#include "Classes/view/popup/events/score/ActivityScoreCells.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/view/popup/events/EventLook.h"

namespace game {

namespace {
constexpr int medals = 3;

template <class Row>
Row* createPlace(const char* layout, const Dictionary* place) {
    // The row is initialised without a layout, since the layout depends on the row type. setData
    // needs the layout's members, so it runs only after loading has succeeded.
    Row* row = initialised(new Row);
    if (!loadEventRow(row, layout)) return nullptr;
    row->setData(place);
    return row;
}
}

ActivityEarnPointCell* ActivityEarnPointCell::create(const std::string& ruleId) { return initialised(new ActivityEarnPointCell, ruleId); }

bool ActivityEarnPointCell::init(const std::string& ruleId) {
    constexpr float nameWidth = 440;
    if (!loadEventRow(this, "ActivityKingIntegraldata")) return false;
    m_condition->setString(CCCommonUtils::getNameById(ruleId));
    m_condition->setMaxScaleXByWidth(nameWidth);
    m_pointTxt->setString(CCCommonUtils::getPropById(ruleId, "points") + " " + lang(texts::points));
    const std::string tip = CCCommonUtils::getPropById(ruleId, "tips");
    // A tip counts as a text id only if it converts to a number other than 0. Otherwise there is
    // no second line, and the condition moves to height 0.
    if (text::toInt(tip))
        m_condition_type->setString(lang(tip));
    else
        m_condition->setPositionY(0);
    return true;
}

void ActivityEarnPointCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_condition, m_condition_type, m_pointTxt); }

void EventPlaceRow::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameTxt, m_numText, m_scoreTxt);
    layout.member("m_numSpr", m_medal).member("m_rankScroebg", m_background);
}

void EventPlaceRow::setData(const Dictionary* place) {
    if (!place || place->has("history") || place->has("time") || place->has("round")) return;
    const int rank = place->intForKey("rank");
    const bool hasMedal = rank >= 1 && rank <= medals;
    // Visibility is set in both directions, because a reused cell may change from a medal to a
    // number or back.
    m_medal->setVisible(hasMedal);
    if (hasMedal) m_medal->setDisplayFrame(CCLoadSprite::loadResource(text::format("paihang_grade%d.png", rank)));
    m_numText->setVisible(!hasMedal);
    m_numText->setString(placeText(rank));
    // Rank 2 gets huodong_img_02.png. Rank 7 has no medal and gets huodong_img_04.png, as do all
    // ranks outside 1 to 3.
    m_background->setSpriteFrame(CCLoadSprite::loadResource(text::format("huodong_img_0%d.png", hasMedal ? rank : medals + 1)));
    m_nameTxt->setString(nameWithAlliance(place->stringForKey("name"), place->stringForKey("abbr")));
    // The row types load different layouts, and this label is treated as optional in them.
    if (m_scoreTxt) m_scoreTxt->setString(CC_CMDITOA(place->longForKey("score")));
}

ActivityRankScoreCell* ActivityRankScoreCell::create(const Dictionary* place) {
    return createPlace<ActivityRankScoreCell>("ActivityKingIntegralRankCell", place);
}

ActivityHistoryCell* ActivityHistoryCell::create(const Dictionary* place, int) {
    return createPlace<ActivityHistoryCell>("ActivityKingRankCell", place);
}

}
