#pragma once

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Button of the alliance's settings menu. A tap runs the entry's action.
class AllianceFunBtnCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    enum Entry { Settings, Flag, OtherAlliances, OwnPage, Donations, Board, BlockList, Leave };

    static AllianceFunBtnCell* create(int entry, Node* list);
    bool init(int entry, Node* list);
    void onEnter() override;
    void onExit() override;
    void setData(int entry);
    /// Returns the title of the menu's last entry: "Disband" for a leader without other members, "Leave" for everybody else.
    static std::string leaveTitle();
    static void askToLeave();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    bool isHit(const Touch* touch) const;
    void act();
    static void sendChatFirst(Object*);
    static void exitAlliance(Object*);
    static void jieXianAlliance(Object*);
    static void leavelSuccess(Object* answer);

    int m_entry = Settings;
    Weak<Node> m_list;

    // Nodes from the layout
    CCSafeObject<Node> m_nodeClick1, m_btnNode1;
    CCSafeObject<CCLabelZD> m_nameText1;
};

/// The alliance's settings menu: the flag, and below it a grid of the entries that the player's rank allows. Opens from "Manage" on the
/// alliance's main page (`AllianceInfoPopupView`).
class AllianceFunView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static AllianceFunView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView* table) override;
    Size gridSizeForTable(CCMultiColTableView* table) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void followRecord(Object* = nullptr);
    void showEntries();
    void refreshFlag();

    std::vector<int> m_entries;
    std::string m_leaveTitle, m_shownFlag;
    CCSafeObject<CCMultiColTableView> m_grid;

    // Nodes from the layout
    CCSafeObject<Node> m_icon, m_funList, m_listBg;
};

}
