/*
 * Builds a scrolling list of languages from the game's tables and changes the alliance's language
 * on a tap. Rows and cells share one order, so an index into offeredLanguages() also names a cell
 * in m_cells, and marking relies on this. A tap marks its cell at once; the answer then leads to
 * markOwn(), which sets the mark again from the alliance's record, whether the change was granted
 * or failed.
 */
#include "Classes/view/popup/alliance/settings/LangList.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"

namespace game {

namespace {
constexpr int firstLanguageRow = 9500, listPriority = 1, markTag = 1;
constexpr float columnWidth = 100, lowerLine = 25;

// Reads as many consecutive rows as the group has, starting at 9500, so the ids must have no gaps:
// three rows are 9500 to 9502. Only those with a positive mark are offered.
std::vector<const Dictionary*> offeredLanguages() {
    const CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    std::vector<const Dictionary*> rows;
    for (int i = 0; i < static_cast<int>(tables->getGroupByKey("language")->count()); ++i)
        if (const Dictionary* row = tables->getObjectByKey(firstLanguageRow + i); row->intForKey("mark") > 0) rows.push_back(row);
    return rows;
}

/// Returns the index of the row for the alliance's language. An unknown language counts as English.
std::size_t ownLanguageAmong(const std::vector<const Dictionary*>& rows) {
    const std::string nameId = CCCommonUtils::getLanguageFNByLocalSN2(ownAlliance().language);
    // If no row matches and none has an empty lang_ma, the result is rows.size(), an index without
    // a cell, and mark() hides each mark.
    std::size_t others = rows.size();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (rows[i]->stringForKey("lang_id") == nameId) return i;
        if (rows[i]->stringForKey("lang_ma").empty()) others = i;
    }
    return others;
}
}

LangList* LangList::create(Node* host) { return initialised(new LangList, host); }

bool LangList::init(Node* host) {
    const Size size = host->getContentSize();
    const auto rows = offeredLanguages();
    setContentSize(size);
    ScrollView* list = ScrollView::create(size);
    list->setDirection(ScrollDirection::Horizontal);
    list->setTouchPriority(listPriority);
    // Two rows share a column, and one column is added because the cells start at x = 100: five
    // rows need 3 + 1 columns, a width of 400, with the last cell at 300.
    list->setContentSize(((rows.size() + 1) / 2 + 1) * columnWidth, size.height);
    addChild(list);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        LangListCell* cell = LangListCell::create(rows[i]->stringForKey("lang_id"), rows[i]->stringForKey("icon"), false);
        if (!cell) return false;
        // Even indices go to the upper line, odd ones below; at a height of 192 the lines are at
        // 125 and 25.
        cell->setPosition((i / 2 + 1) * columnWidth, lowerLine + (i % 2 ? 0 : (size.height + 8) / 2));
        const auto chosen = [this, i, code = rows[i]->stringForKey("lang_ma")] { choose(i, code); };
        TapArea::addTo(cell->getTapArea(), chosen, steadyFinger, listPriority, false);
        list->addChild(cell);
        m_cells.emplace_back(cell);
    }
    markOwn();
    return true;
}

void LangList::markOwn() { mark(ownLanguageAmong(offeredLanguages())); }

void LangList::mark(std::size_t chosen) {
    for (std::size_t i = 0; i < m_cells.size(); ++i) m_cells[i]->setCelect(i == chosen);
}

void LangList::choose(std::size_t index, const std::string& code) {
    mark(index);
    request::changeAllianceLanguage(CCCommonUtils::getLanguageMark(code),
                                    Outcome(this).blocking().granted(&LangList::changeLangSuccess).failed(&LangList::markOwn));
}

void LangList::changeLangSuccess() {
    // The name comes from the record, not from the tap, so hint and mark agree.
    showHint(lang(texts::allianceLanguageChanged, allianceScreens::languageOf(ownAlliance())));
    markOwn();
}

LangListCell* LangListCell::create(const std::string& nameId, const std::string& flag, bool isSelected) {
    return initialised(new LangListCell, nameId, flag, isSelected);
}

bool LangListCell::init(const std::string& nameId, const std::string& flag, bool isSelected) {
    const Node* layout = CCBLoadFile("UpdateAllianceLangCell", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    setData(nameId, flag, isSelected);
    return true;
}

void LangListCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_clickNode, m_celectNode, m_langFlag, m_langText); }

void LangListCell::setData(const std::string& nameId, const std::string& flag, bool isSelected) {
    m_langText->setString(lang(nameId));
    // Without a flag name the picture from the layout stays.
    if (!flag.empty()) m_langFlag->setDisplayFrame(CCLoadSprite::loadResource(flag + ".png"));
    setCelect(isSelected);
}

void LangListCell::setCelect(bool isSelected) { m_celectNode->getChildByTag(markTag)->setVisible(isSelected); }

}
