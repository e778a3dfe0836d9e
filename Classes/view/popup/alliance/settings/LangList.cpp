#include "Classes/view/popup/alliance/settings/LangList.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"

namespace game {

namespace {
constexpr int firstLanguageRow = 9500, listPriority = 1, markTag = 1;
constexpr float columnWidth = 100, lowerLine = 25;

std::vector<const Dictionary*> offeredLanguages() {
    const CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    std::vector<const Dictionary*> rows;
    for (int i = 0; i < static_cast<int>(tables->getGroupByKey("language")->count()); ++i)
        if (const Dictionary* row = tables->getObjectByKey(firstLanguageRow + i); row->intForKey("mark") > 0) rows.push_back(row);
    return rows;
}

/// The row without a code stands for all languages that have none of their own.
const Dictionary* ownLanguageAmong(const std::vector<const Dictionary*>& rows) {
    const std::string nameId = CCCommonUtils::getLanguageFNByLocalSN2(ownAlliance().language);
    const Dictionary* others = nullptr;
    for (const Dictionary* row : rows) {
        if (row->stringForKey("lang_id") == nameId) return row;
        if (row->stringForKey("lang_ma").empty()) others = row;
    }
    return others;
}
}

LangList* LangList::create(Node* host) { return initialised(new LangList, host); }

bool LangList::init(Node* host) {
    const Size size = host->getContentSize();
    const auto rows = offeredLanguages();
    const Dictionary* own = ownLanguageAmong(rows);
    setContentSize(size);
    ScrollView* list = ScrollView::create(size);
    list->setDirection(ScrollDirection::Horizontal);
    list->setTouchPriority(listPriority);
    list->setContentSize(((rows.size() + 1) / 2 + 1) * columnWidth, size.height);
    addChild(list);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        LangListCell* cell = LangListCell::create(rows[i]->stringForKey("lang_id"), rows[i]->stringForKey("icon"), rows[i] == own);
        if (!cell) return false;
        cell->setPosition((i / 2 + 1) * columnWidth, lowerLine + (i % 2 ? 0 : (size.height + 8) / 2));
        const auto chosen = [this, cell, code = rows[i]->stringForKey("lang_ma")] { choose(cell, code); };
        TapArea::addTo(cell->getTapArea(), chosen, steadyFinger, listPriority, false);
        list->addChild(cell);
        m_cells.emplace_back(cell);
        if (rows[i] == own) m_own = cell;
    }
    return true;
}

void LangList::mark(const LangListCell* chosen) {
    for (const auto& cell : m_cells) cell->setCelect(cell.get() == chosen);
}

void LangList::choose(LangListCell* chosen, const std::string& code) {
    mark(chosen);
    const auto granted = [this, chosen = CCSafeObject<LangListCell>(chosen)] {
        m_own = chosen;
        changeLangSuccess();
    };
    request::changeAllianceLanguage(CCCommonUtils::getLanguageMark(code), Outcome(this).granted(granted).failed([this] { mark(m_own); }));
}

void LangList::changeLangSuccess() { allianceWidgets::hint(lang("230432", allianceScreens::languageOf(ownAlliance()))); }

// A language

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

void LangListCell::bindLayout(LayoutBinder& layout) {
    layout.member("m_clickNode", m_clickNode).member("m_celectNode", m_celectNode);
    layout.member("m_langFlag", m_langFlag).member("m_langText", m_langText);
}

void LangListCell::setData(const std::string& nameId, const std::string& flag, bool isSelected) {
    m_langText->setString(lang(nameId));
    if (!flag.empty()) m_langFlag->setDisplayFrame(CCLoadSprite::loadResource(flag + ".png"));
    setCelect(isSelected);
}

void LangListCell::setCelect(bool isSelected) { m_celectNode->getChildByTag(markTag)->setVisible(isSelected); }

}
