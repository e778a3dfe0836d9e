/*
 * Offers languages as a grid of flags and names and remembers the one that is tapped. Both views
 * turn a list of language codes into cells through gridOf; the page gets its codes from the
 * caller, the dialog from LanguageSettingView. A tap runs choose, which saves the code, closes the
 * popup and posts the code as a message. Names and flag pictures come from one table, in which a
 * language is looked up by its exact code.
 */
#include "Classes/view/popup/chat/moderators/MODLanguageView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/popup/account/LanguageSettingView.h"

namespace game {

namespace {
// The key is shared by choose, which writes it, and chosenModeratorLanguage, which reads it. A
// changed key would make choices that players saved earlier unreadable.
constexpr const char* chosenKey = "usd_mod_language";
constexpr std::size_t columns = 4;
constexpr float cellWidth = 153, cellHeight = 150;

struct Language {
    const char *code, *name, *flag;
};
// The order matters, because allLanguages leaves out the first five entries by position. Those
// entries still serve lookups by code, so new ones must not shift the boundary.
constexpr Language s_languages[] = {
    {"zh-Hans", "简体中文", "CN"}, {"zh_CN", "简体中文", "CN"}, {"zh-Hant", "繁體中文", "TW"}, {"zh_TW", "繁體中文", "TW"},
    {"ms", "Indonesia", "ID"},     {"id", "Indonesia", "ID"},   {"ja", "日本語", "JP"},        {"en", "English", "GbUs"},
    {"fr", "Français", "FR"},      {"it", "Italiano", "IT"},    {"de", "Deutsch", "DE"},       {"ru", "Pусский", "RU"},
    {"ko", "한국어", "KR"},        {"th", "ไทย", "TH"},         {"pt", "Português", "BrPr"},   {"es", "Español", "ES"},
    {"ar", "العربية", "AE"},       {"tr", "Türkçe", "TR"},      {"pl", "Polski", "PL"},        {"nl", "Nederlands", "NL"}};

/// Arranges the languages in rows of four, from the upper left.
Node* gridOf(const std::vector<std::string>& codes) {
    Node* grid = Node::create();
    // The division rounds up, so a partly filled row gets its full height: 15 codes give (15 + 3)
    // / 4 = 4 rows and a height of 600.
    const float height = cellHeight * ((codes.size() + columns - 1) / columns);
    grid->setContentSize(cellWidth * columns, height);
    for (std::size_t i = 0; i < codes.size(); ++i) {
        Node* cell = MODLanguageViewCell::create(codes[i]);
        // Rows count from the top while y grows upwards, hence the subtraction. In a grid 600
        // high, the cell with i = 5 is in column 1 of row 1 and goes to x = 153, y = 600 - 150 * 2
        // = 300.
        cell->setPosition(cellWidth * (i % columns), height - cellHeight * (i / columns + 1));
        grid->addChild(cell);
    }
    return grid;
}

// Takes the code by value, because it is still needed after the popup closes, when the tapped cell
// and the string in its handler may be gone. The choice is saved before the message goes out, so a
// listener that calls chosenModeratorLanguage gets the new code.
void choose(std::string code) {
    defaults()->setStringForKey(chosenKey, code);
    defaults()->flush();
    popups()->goBackPopupView();
    post("changeFlagIcon", String::create(code));
}

Node* allLanguages() {
    // Starts at "id", the sixth entry. This skips the four Chinese entries and "ms", which has the
    // same name and flag as "id", and leaves 15 languages.
    return MODLanguageView2::create(listOf(std::vector<Language>(std::begin(s_languages) + 5, std::end(s_languages)),
                                           [](const Language& language, Dictionary* row) { row->setString(language.code, "lang"); }));
}

const ViewEntry<MODLanguageView2> s_page("MODLanguageView2", &allLanguages);
const ViewEntry<MODLanguageView> s_dialog("MODLanguageView", &MODLanguageView::create, true);
}

std::string getStringByType(const std::string& code, int kind) {
    const auto found =
        std::find_if(std::begin(s_languages), std::end(s_languages), [&](const Language& each) { return code == each.code; });
    if (found == std::end(s_languages) || (kind != LanguageFlag && kind != LanguageName)) return "";
    if (kind == LanguageName) return found->name;
    const std::string flag = found->flag;
    // Players registered in "CN" get "CN.png" in place of "TW.png" unless showCountryFlag is set.
    // The parentheses make the choice come first, so the ending is added to either result.
    return (flag == "TW" && data()->playerInfo.regCountry == "CN" && !data()->showCountryFlag ? "CN" : flag) + ".png";
}

// Falls back to English as long as no choice has been saved.
std::string chosenModeratorLanguage() { return defaults()->getStringForKey(chosenKey, "en"); }

void showLanguageFlag(Node* holder, const std::string& code, float scale) {
    constexpr int flagTag = 111, flagSheet = 504;
    constexpr float wideFlag = 111, wideFlagScale = 0.77f;
    // The old flag goes before the code is looked up, so an unknown code leaves the holder without
    // a flag rather than with the wrong one.
    holder->removeChildByTag(flagTag);
    const std::string picture = getStringByType(code, LanguageFlag);
    if (picture.empty()) return;
    CCLoadSprite::doResourceByVekCommonIndex(flagSheet, true);
    Sprite* flag = CCLoadSprite::createSprite(picture);
    // Flags wider than 111 are shrunk further: at scale 1, a flag 120 wide is drawn about 92 wide,
    // while one exactly 111 wide keeps its size.
    flag->setScale(flag->getContentSize().width > wideFlag ? scale * wideFlagScale : scale);
    holder->addChild(flag, 0, flagTag);
}

MODLanguageView2* MODLanguageView2::create(const Array* languages) { return initialised(new MODLanguageView2, languages); }

// The array must not be null, and its entries must be dictionaries with the code under "lang", as
// allLanguages builds them.
bool MODLanguageView2::init(const Array* languages) {
    if (!initPage("MODLanguageView2", texts::contactModerator)) return false;
    stretchToWindow({m_container});
    m_subTitle->setString(lang(texts::language));
    std::vector<std::string> codes;
    for (Object* entry : *languages) codes.push_back(CCCommonUtils::castDict(entry)->stringForKey("lang"));
    RowList* list = RowList::create(m_container->getContentSize());
    // The cells are already arranged, so the whole grid is passed as a single row.
    list->setRows({gridOf(codes)});
    m_container->addChild(list);
    return true;
}

void MODLanguageView2::bindLayout(LayoutBinder& layout) {
    ModeratorPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_container, m_subTitle);
}

MODLanguageView* MODLanguageView::create() { return initialised(new MODLanguageView); }

bool MODLanguageView::init() {
    constexpr float aroundGrid = 100;
    if (!initWithLayout("MODLanguageView")) return false;
    onTapBeside(m_listBG);
    m_translationTitle->setString(lang(texts::language));
    Node* grid = gridOf(LanguageSettingView::offeredCodes());
    const float height = grid->getContentSize().height;
    // Puts the top edge of the grid at the origin of m_listNode, so that further rows extend it
    // downwards.
    grid->setPositionY(-height);
    m_listNode->addChild(grid);
    m_listBG->setContentSize(m_listBG->getContentSize().width, height + aroundGrid);
    // The offset is half the height of the background, so the content rises as the grid grows.
    // Three rows make the background 450 + 100 = 550 high and the offset 275.
    m_totalNode->setPositionY((height + aroundGrid) / 2);
    return true;
}

void MODLanguageView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_listNode, m_totalNode, m_listBG, m_translationTitle); }

MODLanguageViewCell* MODLanguageViewCell::create(const std::string& code) { return initialised(new MODLanguageViewCell, code); }

bool MODLanguageViewCell::init(const std::string& code) {
    if (!CCBLoadFile("MODLanguageViewCell", this, this)) return false;
    m_name->setString(getStringByType(code, LanguageName));
    showLanguageFlag(m_picNode, code, 1);
    // The handler holds a copy of the code and no pointer to the cell.
    TapArea::addTo(
        m_iconBG, [code] { choose(code); }, steadyFinger, 1);
    return true;
}

void MODLanguageViewCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_name, m_picNode, m_iconBG); }

}
