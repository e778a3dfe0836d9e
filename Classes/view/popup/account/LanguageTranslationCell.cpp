/*
 * Shows one language with a sliding switch and keeps its state in the local settings. `init`
 * derives the storage key from the row's data, `toggle` writes under that key, and `refreshView`
 * reads the value back, so no member holds the state.
 */
#include "Classes/view/popup/account/LanguageTranslationCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"

namespace game {

namespace {
constexpr float knobOff = 2, knobOn = 62.5f;
}

LanguageTranslationCell* LanguageTranslationCell::create(const Dictionary* row) { return initialised(new LanguageTranslationCell, row); }

bool LanguageTranslationCell::init(const Dictionary* row) {
    if (!Node::init() || !CCBLoadFile("LanguageTranslationSettingCell", this, this)) return false;
    // Must be set before `refreshView` reads the state. The type "ko" gives the key
    // "LanguageTranslation.set.ko".
    m_key = "LanguageTranslation.set." + row->stringForKey("type");
    m_nameText->setString(lang(row->stringForKey("name")));
    TapArea::addTo(m_touchNode, [this] { toggle(); });
    refreshView();
    return true;
}

void LanguageTranslationCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameText, m_touchNode, m_touchBtn, m_touchBtnOpenBg, m_touchBtnCloseBg);
}

// An empty or absent value means on, so a language is translated until the player switches it off,
// which stores "1".
bool LanguageTranslationCell::isOn() const { return defaults()->getStringForKey(m_key).empty(); }

void LanguageTranslationCell::toggle() {
    defaults()->setStringForKey(m_key, isOn() ? "1" : "");
    defaults()->flush();
    refreshView();
}

void LanguageTranslationCell::refreshView() {
    m_touchBtnOpenBg->setVisible(isOn());
    m_touchBtnCloseBg->setVisible(!isOn());
    m_touchBtn->setPositionX(isOn() ? knobOn : knobOff);
}

}
