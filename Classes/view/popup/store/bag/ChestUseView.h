#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Row with one item or resource from a chest.
class ChestUseViewCell : public TableViewCell, public LayoutOwner {
public:
    static ChestUseViewCell* create();
    bool init() override;
    /// `type` is a `RewardType`. `itemId` has an effect only if that is `REWARD_GOODS`.
    void setData(int itemId, const std::string& name, std::int64_t count, int type);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_nodeChest;
    CCSafeObject<CCLabelZD> m_labCount, m_labDes;
};

/// Dialog with the contents of an opened chest.
class ChestUseView : public LayoutPopup, public TableViewDataSource {
public:
    /// `result` is the server's answer to the request that used the chest.
    static ChestUseView* create(Dictionary* result);
    bool init(Dictionary* result);
    void onExit() override;
    /// For the tutorial: returns null, and closes the dialog one second after the first call.
    Node* getGuideNode();

    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_rewards.size()); }
    Size cellSizeForTable(TableView*) override { return {500, 70}; }
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void addReward(const Reward& reward);
    void onGetCallback(Object* sender, ControlEvent event);
    void dismiss(float seconds = 0);

    std::vector<Reward> m_rewards;
    CCSafeObject<Node> m_touchNode, m_listNode;
    CCSafeObject<CCLabelZD> m_titleTTF, m_buttonname;
};

}
