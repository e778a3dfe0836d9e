/*
 * Shows the switches for sounds, music and quest hints in two table rows. A touch goes from the
 * dispatcher to `InnerCell`, which finds the switch under it; `toggle` then changes the setting
 * and tells the new state in a hint. After that the cell reads the settings again, so `defaults()`
 * holds the truth and `InnerSettingInfo` is only a snapshot for drawing.
 */
#include "Classes/view/popup/account/InnerSettingView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
const ViewEntry<InnerSettingView> s_entry("InnerSettingView", [] { return InnerSettingView::create(); });

struct Switch {
    const char *key, *onText, *offText;
};
// `toggle` recognises the music switch by the address of this object, so hand on references or
// pointers to these constants, not copies.
constexpr Switch effects{"isEffectOn", texts::soundsAreOn, texts::soundsAreOff}, music{"isBGMusicOn", texts::musicIsOn, texts::musicIsOff},
    tips{"TASK_TIPS_ON", texts::questHintsAreOn, texts::questHintsAreOff};

// A setting that was never stored counts as on.
bool isOn(const Switch& which) { return defaults()->getBoolForKey(which.key, true); }

void toggle(const Switch& which) {
    if (&which == &music)
        SettingsPage::toggleMusic();
    else
        SettingsPage::toggle(which.key);
    flyHintById(isOn(which) ? which.onText : which.offText);
}

/// State of the switches in one row of the page. The row for hints has only the first switch.
struct InnerSettingInfo {
    enum Row { Sounds, Hints };

    // In the row for hints, `first` is the switch for hints and `second` stays false. In the row
    // for sounds, `first` stands for the effects and `second` for the music.
    explicit InnerSettingInfo(int row = Sounds)
        : type(row), first(isOn(row == Sounds ? effects : tips)), second(row == Sounds && isOn(music)) {}

    int type;
    bool first, second;
};

/// Table row with two switches for sounds, or one switch for hints.
class InnerCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static InnerCell* create(int row) { return initialised(new InnerCell, row); }
    bool init(int row) {
        if (!TableViewCell::init() || !CCBLoadFile("InnerSettingCell", this, this)) return false;
        setData(row);
        return true;
    }
    void setData(int row) {
        m_info = InnerSettingInfo(row);
        refreshView();
    }
    void onEnter() override {
        TableViewCell::onEnter();
        // The last argument leaves the touch unswallowed, so that other delegates, such as a
        // scrolling table, can receive it too.
        Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, 2, false);
    }
    void onExit() override {
        Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
        TableViewCell::onExit();
    }
    // The assignment is intended. It remembers the switch for `ccTouchEnded`, and a null pointer
    // refuses the touch, so `m_touched` is set whenever the touch ends here.
    bool ccTouchBegan(Touch* touch) override { return (m_touched = switchAt(touch)); }
    void ccTouchEnded(Touch*) override {
        toggle(*m_touched);
        setData(m_info.type);
    }

private:
    const Switch* switchAt(const Touch* touch) const {
        // Tests only the switches in the visible half, because the sprites of the hidden half
        // still exist in the layout.
        if (m_info.type == InnerSettingInfo::Hints) return isTouchInside(m_2touchBtnBg, touch) ? &tips : nullptr;
        return isTouchInside(m_11touchBtnBg, touch) ? &effects : isTouchInside(m_12touchBtnBg, touch) ? &music : nullptr;
    }
    void refreshView() {
        const bool isSounds = m_info.type == InnerSettingInfo::Sounds;
        m_TitleText->setString(lang(isSounds ? texts::soundsAndMusic : texts::questHints));
        m_2desText->setString(lang(texts::showNextQuest));
        m_nodeType1->setVisible(isSounds);
        m_nodeType2->setVisible(!isSounds);
        SettingsPage::drawSwitch(m_11touchBtnBg, m_11touchBtn, m_info.first);
        SettingsPage::drawSwitch(m_12touchBtnBg, m_12touchBtn, m_info.second);
        // `first` drives both this switch and the one for effects, of which only one is in the
        // visible half.
        SettingsPage::drawSwitch(m_2touchBtnBg, m_2touchBtn, m_info.first);
        m_soundOnSpr->setVisible(m_info.first);
        m_soundOffSpr->setVisible(!m_info.first);
        m_musicOnSpr->setVisible(m_info.second);
        m_musicOffSpr->setVisible(!m_info.second);
    }
    void bindLayout(LayoutBinder& layout) override {
        BIND_MEMBERS(layout, m_TitleText, m_2desText, m_nodeType1, m_nodeType2, m_soundOnSpr, m_soundOffSpr, m_musicOnSpr, m_musicOffSpr,
                     m_11touchBtnBg, m_11touchBtn, m_12touchBtnBg, m_12touchBtn, m_2touchBtnBg, m_2touchBtn);
    }

    InnerSettingInfo m_info;
    const Switch* m_touched = nullptr;
    CCSafeObject<CCLabelZD> m_TitleText, m_2desText;
    CCSafeObject<Node> m_nodeType1, m_nodeType2;
    CCSafeObject<Sprite> m_soundOnSpr, m_soundOffSpr, m_musicOnSpr, m_musicOffSpr;
    CCSafeObject<Sprite> m_11touchBtnBg, m_11touchBtn, m_12touchBtnBg, m_12touchBtn, m_2touchBtnBg, m_2touchBtn;
};
}

InnerSettingView* InnerSettingView::create() { return initialised(new InnerSettingView); }

TableViewCell* InnerSettingView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<InnerCell*>(table->dequeueCell());
    if (!cell) return InnerCell::create(static_cast<int>(index));
    // A reused cell may have shown the other row, so its data must be set again.
    cell->setData(static_cast<int>(index));
    return cell;
}

}
