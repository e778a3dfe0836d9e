/*
 * Builds the settings menu as a grid from one constant table of captions, icons, tap functions and
 * audiences. When the page is created, `generateShowSetting` puts the indices of the entries that
 * this player may see into `m_rows`. The grid then asks the page for cells: a grid index leads
 * through `m_rows` to an entry, which `SettingCell` draws and whose function it runs on a tap. Who
 * may see what is decided only while the rows are collected, so a later change needs another
 * `generateShowSetting` and a reload of the table.
 */
#include "Classes/view/popup/account/SettingPopUpView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/TapCell.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/account/CDkeyPopUpView.h"
#include "Classes/view/popup/account/InnerSettingView.h"
#include "Classes/view/popup/account/LanguageSettingView.h"
#include "Classes/view/popup/account/PushSettingView.h"
#include "Classes/view/popup/account/SetAccountView.h"
#include "Classes/view/popup/account/ShieldUnlockPopUpView.h"
#include "Classes/view/popup/account/developer/ChangeServeView.h"
#include "Classes/view/popup/account/developer/LoginServiceView.h"
#include "Classes/view/popup/alliance/search/SearchView.h"
#include "Classes/view/popup/chat/HowToPlayView.h"
#include "Classes/view/popup/chat/QuestionReview.h"
#include "Classes/view/popup/chat/SuggestionView.h"
#include "Classes/view/popup/facebook/SocialPopUpView.h"
#include "Classes/view/popup/facebook/invite/InviteForGiftView.h"
#include "Classes/view/popup/kingdom/rankings/AllRankListPopUpView.h"

namespace game {

namespace {
const ViewEntry<SettingPopUpView> s_entry("SettingPopUpView", [] { return SettingPopUpView::create(); });

// Buttons per line of the grid. The number of lines is derived from it as well, so both follow a
// change here.
constexpr int columns = 4;
constexpr Point flagPlace{55, 48};

/// Indices in `entries` of the entries whose icon needs special treatment.
enum Row { LanguageRow = 1, Music = 5, Effects = 6, Moderators = 9, Forum = 13 };

/// The players who see an entry of the menu. Game masters see every entry except those marked `Nobody`.
enum ShownTo { Masters, Everybody, OwnersOfAccounts, Nobody };

/// Entry of the menu. `caption` is the id of a numbered text. Any other caption is shown as it is, even the id of a client text. If `open`
/// is null, a tap does nothing.
struct Entry {
    // Neither may be null, because the cell reads the first character of both. An empty `icon`
    // leaves the button with its caption only.
    const char *caption, *icon;
    // A plain function pointer, so a lambda in the list cannot capture anything.
    void (*open)();
    // An entry that leaves this out is seen by game masters only.
    ShownTo shownTo = Masters;
};
// Makes a function without arguments for each page class, which is the form that `Entry::open`
// takes.
template <class View>
void open() {
    popups()->openPage(View::create());
}
/// Opens a page that needs named commands, if the server answers those.
template <class View>
void openAnswered() {
    if (!warnIfComingSoon()) open<View>();
}

void openRankings() {
    playTapSound();
    // The lowest level of the main building that opens the rankings. With 10, a player at level 9
    // gets the hint and one at level 10 gets the page.
    const int needed = data()->rankingParam;
    if (buildings()->getMainCityLv() < needed)
        CCCommonUtils::flyHint("quest_icon_1.png", "", lang(texts::rankingsUnlockAtLevel, std::to_string(needed)));
    else
        popups()->openPage(AllRankListPopUpView::create());
}

// Does not fit `openAnswered`, because this view is added with `addPopupView` and not opened as a
// page.
void openGiftCodes() {
    if (!warnIfComingSoon()) popups()->addPopupView(CDkeyPopUpView::create());
}

/// The menu's buttons in their order. Add new ones at the end, because `Row` has indices of this list.
constexpr Entry entries[] = {
    {texts::account, "set_zhanghu.png", open<SetAccountView>, OwnersOfAccounts},
    {texts::language, "", open<LanguageSettingView>, Everybody},
    {texts::helpPages, "icon_help.png", nullptr},
    {texts::notifications, "set_massage.png", open<PushSettingView>, Everybody},
    {texts::gameSettings, "set_setting.png", open<InnerSettingView>, Everybody},
    {texts::gameSettings, "", SettingsPage::toggleMusic, Nobody},
    {texts::sounds, "", SettingsPage::toggleEffects, Nobody},
    {texts::inviteFriends, "invite_icon.png", openAnswered<InviteForGiftView>},
    {texts::searchPage, "search_icon.png", openAnswered<SearchView>},
    {texts::askGameMaster, "contact-mod.png", nullptr},
    {texts::fanEvents, "fans_event_icon.png", [] { popups()->openPage(SocialPopUpView::create()); }},
    {texts::blockedPlayers, "set_pingbi.png", open<ShieldUnlockPopUpView>, Everybody},
    {texts::giftCodeSetting, "cd_key_icon.png", openGiftCodes},
    {texts::forum, "settingForum_btn.png", nullptr},
    {texts::termsOfService, "icon_clause.png", [] { CCCommonUtils::showHelpShiftFAQ("45200"); }},
    {"Lobi", "Setting_Lobi_btn.png", [] { CCDevice::updateVersion(Settings::get("community")); }},
    {texts::suggestionsSetting, "", openAnswered<SuggestionView>},
    {texts::accountLevelCaption, "", [] { popups()->openPage(LoginServiceView::create(3)); }},
    {"battle", "", [] { BattleManager::shared()->requestBattleInfo(0, 0, 0); }},
    {texts::helpPages, "", [] { popups()->addPopupView(HowToPlayView::create()); }},
    {"ChangeServer", "", open<ChangeServeView>},
    {texts::rankings, "set_paihangbang.png", openRankings, Everybody},
    {texts::askGameMaster, "set_question.png", open<QuestionReview>},
};

/// For developers: makes the player a game master if the setting `gameMaster` is 1.
const InitStepEntry s_master(43, [](Dictionary*) {
    // Only ever raises the flag: with any other value of the setting, the player keeps the flag as
    // it was. `isOffered` reads it when the menu is created.
    if (Settings::get("gameMaster") == "1") data()->playerInfo.gmFlag = 1;
});

// The order of the tests matters: `Nobody` comes first, since the test for game masters would
// otherwise let those entries through. A player with `gmFlag` 0 gets the entries 1, 3, 4, 11 and
// 21, and also 0 if there is an account page. A game master gets entry 0 without that question.
bool isOffered(const Entry& entry) {
    if (entry.shownTo == Nobody) return false;
    if (entry.shownTo == Everybody || data()->playerInfo.gmFlag == 1) return true;
    return entry.shownTo == OwnersOfAccounts && BindManager::hasAccountPage();
}

/// Cell for one button of the settings menu.
class SettingCell : public TapCell, public LayoutOwner {
public:
    static SettingCell* create(int row) { return initialised(new SettingCell, row); }
    bool init(int row) {
        // Loading the layout also binds the members, so nothing may touch them before this has
        // succeeded.
        const Node* layout = TapCell::init() ? CCBLoadFile("SettingCell", this, this) : nullptr;
        if (!layout) return false;
        setContentSize(layout->getContentSize());
        m_HintNode->setVisible(false);
        setData(row);
        return true;
    }
    // Serves new and recycled cells alike, so it has to replace everything that depends on the
    // entry. `m_row` is set first because `addIcon` reads it.
    void setData(int row) {
        m_row = row;
        const Entry& entry = entries[row];
        // The flag hangs on `m_iconBG` and the other icons on `m_iconNode`. Both are emptied, or a
        // recycled cell would keep the picture of its former entry.
        m_iconBG->removeAllChildren();
        m_iconNode->removeAllChildren();
        // The first character alone decides: a digit means a text id to look up, while "Lobi" is
        // shown as it stands.
        m_itemName->setString(std::isdigit(*entry.caption) ? lang(entry.caption) : entry.caption);
        if (row == LanguageRow)
            addFlag();
        else if (row == Music)
            addIcon(defaults()->getBoolForKey("isBGMusicOn", true) ? "music.png" : "musicoff.png");
        else if (row == Effects)
            addIcon(defaults()->getBoolForKey("isEffectOn", true) ? "sound.png" : "soundoff.png");
        else if (*entry.icon)
            addIcon(entry.icon);
    }

private:
    using TapCell::init;
    // Without a picture for the current language, the cell stays without a flag and keeps its
    // caption.
    void addFlag() {
        const std::string flag = LanguageSettingView::getLanguageIconByType(LocalController::shared()->getLanguageFileName()) + ".png";
        if (!CCLoadSprite::getSF(flag)) return;
        Sprite* picture = CCLoadSprite::createSprite(flag);
        // Wide flags are shrunk more so that they take up about the same room: a width of 120
        // becomes about 81, a width of 100 becomes 88. Exactly 111 still counts as narrow.
        picture->setScale(picture->getContentSize().width > 111 ? 0.6776f : 0.88f);
        picture->setPosition(flagPlace);
        m_iconBG->addChild(picture);
    }
    // Takes the name by value because it may be replaced: a player who is a moderator sees another
    // icon on that entry.
    void addIcon(std::string name) {
        if (m_row == Moderators && data()->playerInfo.isMOD()) name = "mange-mod.png";
        Sprite* picture = CCLoadSprite::createSprite(name);
        // Grey out the forum: it is part of the shell's chat screen, which the game cannot open.
        if (m_row == Forum) CCCommonUtils::setSpriteGray(picture, true);
        m_iconNode->addChild(picture);
    }
    bool isHit(const Touch* touch) const override { return isTouchOnShown(this, touch); }
    void tapped() override {
        if (entries[m_row].open) entries[m_row].open();
        // The tap has just changed the stored switch, so the cell is filled again to show the icon
        // for the new state.
        if (m_row == Music || m_row == Effects) setData(m_row);
    }
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_iconNode, m_itemName, m_HintNode, m_iconBG); }

    // Index in `entries`, not the position in the grid. Captions cannot identify an entry, since
    // some of them occur twice.
    int m_row = 0;
    CCSafeObject<Node> m_iconNode, m_HintNode;
    CCSafeObject<CCLabelZD> m_itemName;
    CCSafeObject<Sprite> m_iconBG;
};
}

SettingPopUpView* SettingPopUpView::create() { return initialised(new SettingPopUpView); }

// Sent when the object is destroyed, not in `onExit`, so leaving the stage alone does not trigger
// it.
SettingPopUpView::~SettingPopUpView() { post("msg_popup_remove", String::create("5")); }

bool SettingPopUpView::init() {
    if (!initWithLayout("SettingView")) return false;
    setShowUItype(HudPage);
    changeBGHeight(m_bg);
    // Read after `changeBGHeight`, because the backdrop and the height of the list are both
    // derived from the panel's final size.
    const Size size = m_bg->getContentSize();
    CCCommonUtils::addViewBg(m_bg, "tongyong_di.png", false, Point(), size.width, size.height);
    m_Tips->setString(lang(texts::askToChooseSetting));
    m_listContainer->setContentSize(m_listContainer->getContentSize().width, size.height - 60);
    // Has to come before the grid is made, because the page is its data source and answers from
    // `m_rows`.
    generateShowSetting();
    m_table = addGrid(m_listContainer, this);
    return true;
}

void SettingPopUpView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_Tips, m_timeText, m_bg, m_listContainer); }

void SettingPopUpView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::settingsTitle));
    m_table->reloadData();
    // Shows the time at once. Otherwise the label would wait for the first interval to pass.
    onTimer(0);
    schedule(&SettingPopUpView::onTimer, countdownInterval);
}

void SettingPopUpView::onExit() {
    // Counterpart of `schedule` in `onEnter`, so that each stay on stage has one timer.
    unschedule(&SettingPopUpView::onTimer);
    PopupBaseView::onExit();
}

void SettingPopUpView::onTimer(float) {
    m_timeText->setString(lang(texts::serverTime) + " " + CCCommonUtils::timeStampToUTCDate(data()->getWorldTime()));
}

// Clears the old rows first, so it can be called again. It does not reload the table. Entries keep
// their order from the list, but positions shift: for a player with the rows 1, 3, 4, 11 and 21,
// position 3 is entry 11.
void SettingPopUpView::generateShowSetting() {
    m_rows.clear();
    for (size_t row = 0; row < std::size(entries); ++row)
        if (isOffered(entries[row])) m_rows.push_back(static_cast<int>(row));
}

TableViewCell* SettingPopUpView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    // The last line may have more places than there are buttons left. This test comes before
    // `dequeueGrid`, so an empty place does not use up a recycled cell.
    if (index >= m_rows.size()) return nullptr;
    auto* cell = static_cast<SettingCell*>(table->dequeueGrid());
    if (!cell) return SettingCell::create(m_rows[index]);
    cell->setData(m_rows[index]);
    return cell;
}

unsigned SettingPopUpView::numberOfCellsInTableView(CCMultiColTableView*) {
    // A cell of the table is a whole line, so the division rounds up: 5 buttons give (5 + 3) / 4 =
    // 2 lines, and 8 buttons give 11 / 4 = 2 as well.
    return static_cast<unsigned>(m_rows.size() + columns - 1) / columns;
}

unsigned SettingPopUpView::numberOfGridsInCell(CCMultiColTableView*) { return columns; }

Size SettingPopUpView::gridSizeForTable(CCMultiColTableView*) { return {150, 180}; }

}
