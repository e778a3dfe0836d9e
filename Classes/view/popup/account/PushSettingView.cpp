/*
 * Lists the kinds of notifications for which the model has a setting and this page has texts, with
 * a table row for each. A tap changes the record in the model at once, plans the device's own
 * notifications again and sends the choice to the server; if the request fails, the old values are
 * put back the same way. Rows look up their record by its kind, because the records in
 * `data()->pushSettings` can be replaced while the page is open.
 */
#include "Classes/view/popup/account/PushSettingView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/events/PortActController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/net/request/lord.h"

namespace game {

namespace {
const ViewEntry<PushSettingView> s_entry("PushSettingView", [] { return PushSettingView::create(); });

struct Texts {
    const char *title, *description;
};
// The kinds that can have a row. `setDataList` drops a kind that is missing here, which is why
// `setData` can use `at` without an exception.
const std::map<int, Texts> listedKinds{
    {NoticesOfJobs, {texts::finishedWorkNotifications, texts::whenJobIsDone}},
    {2, {texts::dangerNotifications, texts::whenCityIsAttacked}},
    {3, {texts::mailNotifications, texts::whenLordsWrite}},
    {5, {texts::myAlliance, texts::whenAllianceNeedsYou}},
    {6, {texts::marchNotifications, texts::whenTroopsAreHome}},
    {7, {texts::fullFieldNotifications, texts::whenFieldsAreFull}},
    {8, {texts::eventNotifications, texts::whenEventsHappen}},
    {9, {texts::cargoShipNotifications, texts::whenCargoShipArrives}},
};

/// Table row for one kind of notification.
class PushCell : public TableViewCell, public LayoutOwner {
public:
    static PushCell* create(int kind) { return initialised(new PushCell, kind); }
    bool init(int kind) {
        if (!TableViewCell::init() || !CCBLoadFile("PushCell", this, this)) return false;
        TapArea::addTo(m_touchBtnBg, [this] { toggle(); });
        // Silences the notifications but leaves them switched on or off as they are.
        TapArea::addTo(m_soundOnSpr, [this] { change(setting()->status, 0); });
        // This sprite is visible only while the kind is switched on, so status 1 changes nothing
        // but the sound.
        TapArea::addTo(m_soundOffSpr, [this] { change(1, 1); });
        setData(kind);
        return true;
    }
    void setData(int kind) {
        m_kind = kind;
        m_TitleText->setString(lang(listedKinds.at(kind).title));
        m_desText->setString(lang(listedKinds.at(kind).description));
        refreshView();
    }

private:
    using TableViewCell::init;
    /// Returns the setting of this kind. Finds it in the model each time, because a new log-in replaces the settings.
    PushSettingInfo* setting() {
        const auto& settings = data()->pushSettings;
        const auto found = std::find_if(settings.begin(), settings.end(), [this](const auto& each) { return each->type == m_kind; });
        // Remembers the record, so that the row still has one to show if the kind disappears from
        // the model.
        if (found != settings.end()) m_setting = found->get();
        return m_setting;
    }
    void toggle() {
        const int status = setting()->status;
        // The sound follows the switch: status 1 becomes 0 with sound 0, and status 0 becomes 1
        // with sound 1. Another status is left alone.
        if (status == 0 || status == 1) change(1 - status, 1 - status);
    }
    void change(int status, int sound) {
        // Copies the old values before `set` overwrites them in the same record.
        const auto takeBack = [this, kind = m_kind, old = setting()->status, oldSound = setting()->sound] { set(kind, old, oldSound); };
        set(m_kind, status, sound);
        // A change of the sound alone comes through here too, and then sends the same status
        // again.
        request::switchNotice(m_kind, status == 1, Outcome(this).failed(takeBack));
    }
    /// Finds the record by `kind`, because the row may show another kind by the time the server answers.
    void set(int kind, int status, int sound) {
        // Goes on after the first match, because the model may hold more than one record of a
        // kind.
        for (const auto& each : data()->pushSettings)
            if (each->type == kind) {
                each->status = status;
                each->setSound(sound);
            }
        planAgain(kind, status, sound);
        // Draws the kind that the row shows now, which is not necessarily the one that was
        // changed.
        refreshView();
    }
    /// Cancels or schedules the notifications of this kind, if the device itself creates them.
    static void planAgain(int kind, int status, int sound) {
        switch (kind) {
            case NoticesOfJobs: return queues()->ResetNoticeParam(status, sound);
            case NoticesOfFullFields: return buildings()->updateHavestPush(0);
            case NoticesOfCargo: return port()->addPush();
            default: return;
        }
    }
    void refreshView() {
        const bool isOn = setting()->status == 1;
        SettingsPage::drawSwitch(m_touchBtnBg, m_touchBtn, isOn);
        // The sound setting is not sent to the server, so only the notifications that the device itself creates have the loudspeaker.
        const bool hasSound = isOn && m_kind == NoticesOfJobs;
        // At most one of the two sprites is visible. Both are hidden if the kind is switched off
        // or is not the one for jobs, and a sound value other than 1 counts as silent.
        m_soundOnSpr->setVisible(hasSound && setting()->sound == 1);
        m_soundOffSpr->setVisible(hasSound && setting()->sound != 1);
    }
    void bindLayout(LayoutBinder& layout) override {
        BIND_MEMBERS(layout, m_TitleText, m_desText, m_touchBtnBg, m_touchBtn, m_soundOnSpr, m_soundOffSpr);
    }

    int m_kind = 0;
    CCSafeObject<PushSettingInfo> m_setting;
    CCSafeObject<CCLabelZD> m_TitleText, m_desText;
    CCSafeObject<Sprite> m_touchBtnBg, m_touchBtn, m_soundOnSpr, m_soundOffSpr;
};
}

PushSettingView* PushSettingView::create() { return initialised(new PushSettingView); }

bool PushSettingView::init() {
    // The kinds must be known before the base class sets up the page, because the table takes its
    // number of rows from them.
    setDataList();
    return SettingsPage::init();
}

void PushSettingView::setDataList() {
    for (const auto& setting : data()->pushSettings) {
        // Keeps the order of the model and takes a kind only once: the types 3, 5, 3 give rows for
        // 3 and 5.
        const bool isNew = std::find(m_kinds.begin(), m_kinds.end(), setting->type) == m_kinds.end();
        if (isNew && listedKinds.count(setting->type)) m_kinds.push_back(setting->type);
    }
}

// The list of kinds stays as it was built in `init`; the rows find the new records by kind when
// they are drawn.
void PushSettingView::askServer() { reloadInPlace(m_list); }

TableViewCell* PushSettingView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<PushCell*>(table->dequeueCell());
    if (!cell) return PushCell::create(m_kinds[index]);
    // A reused row still shows its former kind until its data is set again.
    cell->setData(m_kinds[index]);
    return cell;
}

}
