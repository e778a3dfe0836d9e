/*
 * Offers the languages as a grid of flags in a single table cell. A tap on a flag asks the player,
 * and `change` then stores the code, loads the texts again and logs out. `offered` filters the
 * fixed list by the marks in the model; the grid, its height and `offeredCodes` all build on it,
 * so they agree with each other. The panel can show translation switches instead, but that form is
 * registered as a view of its own.
 */
#include "Classes/view/popup/account/LanguageSettingView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapCell.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/account/LanguageTranslationCell.h"

namespace game {

namespace {
const ViewEntry<LanguageSettingView> s_entry("LanguageSettingView", [] { return LanguageSettingView::create(); });

constexpr int columns = 4;
constexpr float flagWidth = 153, flagHeight = 150;
// `sectionSize` already has room for two rows of flags or switches. Height is added only from the
// third row on.
constexpr Size sectionSize{640, 353}, switchRoom{379, 120};
constexpr Point firstSwitch{-243, 40};

struct Language {
    // The cell shows `name`, which is written in the language itself. The question before a change
    // uses `nameId`, which is translated into the current language.
    const char *code, *flag, *name, *nameId;
};
/// The supported languages, in the order of `GlobalData::languageMarks`. Messages use the order of `languageCodes`.
constexpr Language languages[] = {
    {"en", "lan_English", "English", texts::english},
    {"zh_CN", "lan_china", "简体中文", texts::simplifiedChinese},
    {"ko", "lan_korea", "한국어", texts::korean},
    {"ru", "lan_russia", "русский", texts::russian},
    {"fr", "lan_france", "Français", texts::french},
    {"de", "lan_germany", "Deutsch", texts::german},
    {"es", "lan_spain", "Español", texts::spanish},
    {"pt", "lan_portugal", "Português", texts::portuguese},
    {"zh_TW", "lan_china", "繁體中文", texts::traditionalChinese},
    {"ja", "lan_japan", "日本語", texts::japanese},
    {"th", "lan_thailand", "ไทย", texts::thai},
    {"it", "lan_italy", "Italiano", texts::italian},
    {"id", "lan_indonesia", "Indonesia", texts::indonesian},
};

// Returns the languages whose mark is 0. The marks are read by position, so there must be at least
// as many of them as entries in `languages`. The pointers stay valid, because they lead into the
// constant table.
std::vector<const Language*> offered() {
    std::vector<const Language*> list;
    for (std::size_t i = 0; i < std::size(languages); ++i)
        if (data()->languageMarks[i] == 0) list.push_back(&languages[i]);
    return list;
}

// Index of the last row of flags, counted from 0. Thirteen languages give (13 - 1) / 4 = 3, eight
// give 7 / 4 = 1, and an empty list gives 0.
int lastRow() { return std::max(0, static_cast<int>(offered().size()) - 1) / columns; }

bool isCurrent(const Language& language) { return language.code == LocalController::shared()->getLanguageFileName(); }

void change(const Language& language) {
    // The choice is written to storage before the log-out, so that it is kept when the game starts
    // again.
    defaults()->setStringForKey("preferred-language", language.code);
    defaults()->flush();
    LocalController::shared()->clearLanguage();
    LocalController::shared()->init();
    requestLogOut();
    popups()->removeAllPopupView();
}

/// Cell with a flag and the language's own name.
class LanguageSettingCell : public TapCell, public LayoutOwner {
public:
    static LanguageSettingCell* create(const Language& language) { return initialised(new LanguageSettingCell, language); }
    bool init(const Language& language) {
        if (!TapCell::init() || !CCBLoadFile("LanguageSettingCell", this, this)) return false;
        m_language = &language;
        m_flagIcon->setSpriteFrame(CCLoadSprite::loadResource(language.flag + std::string(".png")));
        m_name->setString(language.name);
        // The background marks the current language. `isHit` uses the same node as the area for
        // taps.
        m_iconBG->setVisible(isCurrent(language));
        return true;
    }

private:
    using TapCell::init;
    bool isHit(const Touch* touch) const override { return isTouchInside(m_iconBG, touch); }
    void tapped() override {
        const Language& chosen = *m_language;
        if (isCurrent(chosen)) return;
        // Captures the entry of the constant table and not the cell, because the cell may be gone
        // by the time the player agrees.
        YesNoDialog::show(lang(texts::askToChangeLanguage, lang(chosen.nameId)), [&chosen] { change(chosen); });
    }
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_flagIcon, m_name, m_iconBG); }

    const Language* m_language = nullptr;
    CCSafeObject<Sprite> m_flagIcon;
    CCSafeObject<CCLabelZDTTF> m_name;
    CCSafeObject<NineSlice> m_iconBG;
};

/// Panel with the flags or, in a sample only, with the switches for translating chat messages. Grows with its content.
class LanguageSettingAndTranslationCell : public TableViewCell, public LayoutOwner {
public:
    enum Section { Languages, Translation };
    static LanguageSettingAndTranslationCell* create(Section section) {
        return initialised(new LanguageSettingAndTranslationCell, section);
    }
    bool init(Section section) {
        if (!TableViewCell::init() || !CCBLoadFile("LanguageTranslationCell", this, this)) return false;
        m_translationTitle->setString(lang(section == Languages ? texts::language : texts::translation));
        m_translationDes->setString(section == Languages ? "" : lang(texts::chatIsTranslated));
        // The section must be filled first, because only then is the extra height known. With 13
        // languages the last row is 3, so `addFlags` returns 150 * (3 - 1) = 300, and the cell
        // becomes 353 + 300 = 653 high.
        const float more = section == Languages ? addFlags() : addSwitches();
        m_listBG->setContentSize(m_listBG->getContentSize() + Size(0, more));
        // The y axis points upwards, so the content has to rise by the added height to stay at the
        // top of the taller panel.
        m_totalNode->setPositionY(m_totalNode->getPositionY() + more);
        setContentSize(sectionSize + Size(0, more));
        return true;
    }

private:
    using TableViewCell::init;
    // `addFlags` and `addSwitches` fill the section, and return the height that it needs in addition to the layout's height.
    float addFlags() {
        int place = 0;
        for (const Language* language : offered()) {
            Node* flag = LanguageSettingCell::create(*language);
            // Rows go downwards from the origin of the list. Place 5 is in column 5 % 4 = 1 and
            // row 5 / 4 = 1, which puts the flag at (153, -150).
            flag->setPosition(flagWidth * static_cast<float>(place % columns), -flagHeight * static_cast<float>(place / columns));
            m_listNode->addChild(flag);
            ++place;
        }
        return flagHeight * static_cast<float>(std::max(0, lastRow() - 1));
    }
    float addSwitches() {
        const Dictionary* rows = CCRapidXMLParser::getInstance()->getGroupByKey("changeLanguage");
        int place = 0;
        for (const std::string& id : rows->keys()) {
            // `place` counts only the cells that are added, so a row that is left out makes no gap
            // in the grid.
            if (rows->dictForKey(id)->stringForKey("open") == "1") continue;
            Node* cell = LanguageTranslationCell::create(rows->dictForKey(id));
            cell->setPosition(switchRoom.width * static_cast<float>(place % 2), -switchRoom.height * static_cast<float>(place / 2));
            m_listNode->addChild(cell);
            ++place;
        }
        m_listNode->setPosition(firstSwitch);
        // Four switches fill two rows and give (4 - 1) / 2 - 1 = 0 more rows; a fifth gives 1 and
        // so 120 more. With no switches the value would be negative, which `max` prevents.
        return switchRoom.height * static_cast<float>(std::max(0, (place - 1) / 2 - 1));
    }
    void bindLayout(LayoutBinder& layout) override {
        BIND_MEMBERS(layout, m_translationTitle, m_translationDes, m_listBG, m_listNode, m_totalNode);
    }

    CCSafeObject<CCLabelZD> m_translationTitle, m_translationDes;
    CCSafeObject<NineSlice> m_listBG;
    CCSafeObject<Node> m_listNode, m_totalNode;
};

// Makes the panel with the switches available under its own name. The settings page itself creates
// the panel only with the flags.
const ViewEntry<LanguageSettingAndTranslationCell> s_translation("LanguageSettingAndTranslationCell", [] {
    return LanguageSettingAndTranslationCell::create(LanguageSettingAndTranslationCell::Translation);
});
}

LanguageSettingView* LanguageSettingView::create() { return initialised(new LanguageSettingView); }

void LanguageSettingView::onEnter() {
    SettingsPage::onEnter();
    showHud(HudPlainPage);
}

// Searches the whole list and not just the offered languages, so a language that is hidden from
// the page still has its flag.
std::string LanguageSettingView::getLanguageIconByType(const std::string& code) {
    for (const Language& language : languages)
        if (code == language.code) return language.flag;
    return "";
}

std::vector<std::string> LanguageSettingView::offeredCodes() {
    std::vector<std::string> codes;
    for (const Language* language : offered()) codes.emplace_back(language->code);
    return codes;
}

// Must give the same height as the cell gives itself in `init`, or the table would leave a gap or
// let the panel overlap its surroundings.
Size LanguageSettingView::cellSizeForTable(TableView*) {
    return sectionSize + Size(0, flagHeight * static_cast<float>(std::max(0, lastRow() - 1)));
}

TableViewCell* LanguageSettingView::tableCellAtIndex(TableView* table, long) {
    // The page has one cell, and its content does not depend on the index, so a reused cell is
    // returned unchanged.
    TableViewCell* cell = table->dequeueCell();
    return cell ? cell : LanguageSettingAndTranslationCell::create(LanguageSettingAndTranslationCell::Languages);
}

}
