#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
struct WorldCityInfo;

/// Page on which the player selects the soldiers of a march and sends them to a tile.
class BattleView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    /// With `marchType` −1, the target determines the type. `maxSoldiers` applies only to joining a rally and to reinforcing.
    static BattleView* create(unsigned startIndex, unsigned targetIndex, int haveOwner, int maxSoldiers, int marchType, int waitTimeIdx,
                              const std::string& teamId, int extraValue);
    /// Saves the selected soldiers when the game goes to the background, because its pages usually close when it returns. If the next page
    /// is for the same march, it selects them again.
    static void keepChoice();
    /// Discards the selection that `keepChoice` has saved.
    static void forgetChoice();
    bool init() override;
    void onEnter() override;
    void askServer() override;
    /// For the tutorial: returns the march button for "attack", and the button for automatic selection for "quick".
    Node* getGuideNode(const std::string& name) const;
    /// Turns the reminder about the wall's defenders on or off. The game never shows this reminder.
    void notice();

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView*) override { return m_soldierIds.size(); }
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {620, 150}; }

private:
    void bindLayout(LayoutBinder& layout) override;
    const WorldCityInfo& target() const;
    const char* titleId() const;
    /// Returns the text that tells the player what will happen to the soldiers.
    std::string consequences() const;
    bool isMarchedOn(bool onlyOutbound) const;
    /// Returns whether the lord whose city or camp is to be attacked has left. The soldiers could then occupy, gather or hunt instead.
    bool hasTargetLeft() const;

    void generateData();
    void listSoldiers();
    void updateArmyNumber(Object* = nullptr);
    void updateInfo();
    void selectAll();
    void unselectAll();
    std::string marchName() const;
    bool chooseAgain();
    /// Returns how much the selected soldiers can carry: an amount of the resource if the target is a field, otherwise a weight.
    std::int64_t chosenLoad() const;
    /// Returns the duration of the gathering in brackets, or "" if the server has not sent the gathering speed.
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
    /// Returns whether the march that this page has ordered has set out. May be empty.
    std::function<bool()> m_hasSetOut;
    std::vector<std::string> m_soldierIds;
    CCSafeObject<CCMultiColTableView> m_tableView;
    CCSafeObject<Button> m_marchBtn, m_quickBtn, m_addBtn, m_helpBtn;
    CCSafeObject<CCLabelZD> m_msg1Label, m_msg2Label, m_msg3Label, m_timeLabel, m_timeText, m_stayText, m_hintText;
    CCSafeObject<Node> m_infoList, m_downNode, m_hintNode, m_iconContainer, m_stamineNode;
};

}
