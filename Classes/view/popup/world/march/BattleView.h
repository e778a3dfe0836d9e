#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
struct WorldCityInfo;

/// The player chooses the soldiers of one march and sends them to a tile.
class BattleView : public PopupBaseView, public LayoutOwner, public CCMultiColTableViewDataSource {
public:
    /// March type −1 leaves the kind to the target. `maxSoldiers` counts only for joining a rally and for reinforcing.
    static BattleView* create(unsigned startIndex, unsigned targetIndex, int haveOwner, int maxSoldiers, int marchType, int waitTimeIdx,
                              const std::string& teamId, int extraValue);
    /// To be called when the player looks at another app, after which all pages close: the next choice for the same march begins
    /// with this one.
    static void keepChoice();
    /// For when the pages stay open after all.
    static void forgetChoice();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    /// "attack" or "quick".
    Node* getGuideNode(const std::string& name) const;
    /// Switches the reminder about the wall's defenders.
    void notice();

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return m_soldierIds.size(); }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {620, 150}; }

private:
    void bindLayout(LayoutBinder& layout) override;
    const WorldCityInfo& target() const;
    const char* titleId() const;
    /// What the player should know before he sends them.
    std::string consequences() const;
    bool isMarchedOn(bool onlyOutbound) const;

    void generateData();
    void listSoldiers();
    void updateArmyNumber(Object* = nullptr);
    void updateInfo();
    void selectAll();
    void unselectAll();
    std::string marchName() const;
    bool chooseAgain();
    /// In units of the field, where it is one.
    std::int64_t chosenLoad() const;
    /// In brackets; empty where the server does not tell it before.
    std::string gatheringTime() const;
    void showLoad();
    void showLimit(Object* = nullptr);
    void showSizeBoost();
    void updateLoadInfo(Object* = nullptr);
    void makeArrTime(Object* = nullptr);

    void onClickQuickBtn(Object* sender, ControlEvent event);
    void onClickMarchBtn(Object* sender, ControlEvent event);
    void onHelpClick(Object* sender, ControlEvent event);
    void onAddClick(Object* sender, ControlEvent event);
    void onAddStamineClick(Object* sender, ControlEvent event);
    void march();
    void send(const Dictionary* soldiers);
    void callSuccess(Object* answer);

    unsigned m_startIndex = 0, m_targetIndex = 0;
    int m_haveOwner = 0, m_maxSoldiers = 0, m_marchType = -1, m_waitTimeIdx = -1, m_extraValue = 0;
    std::string m_teamId;
    std::vector<std::string> m_soldierIds;
    CCSafeObject<CCMultiColTableView> m_tableView;
    CCSafeObject<Button> m_marchBtn, m_quickBtn, m_addBtn, m_helpBtn;
    CCSafeObject<CCLabelZD> m_msg1Label, m_msg2Label, m_msg3Label, m_timeLabel, m_timeText, m_stayText, m_hintText;
    CCSafeObject<Node> m_infoList, m_downNode, m_hintNode, m_iconContainer, m_stamineNode;
};

}
