/*
 * Declares the page that shows a single quest and the rows that list its rewards. The page is
 * created for one quest and acts as the data source of its own table, so the table asks the page
 * for its rows. A row is described by a quest and an index.
 */
#pragma once

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/quests/QuestSummary.h"

namespace game {

/// Row with one of a quest's rewards.
class AchievementDetailRewardCell : public TableViewCell, public LayoutOwner {
public:
    static AchievementDetailRewardCell* create(const QuestInfo* quest, int index);
    bool init(const QuestInfo* quest, int index);
    // Takes the same arguments as `init`, so a row that already exists can be given another
    // reward.
    void setData(const QuestInfo* quest, int index);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameText, m_numText;
};

/// Page with one quest and all its rewards.
class AchievementDetailPopUpView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static AchievementDetailPopUpView* create(QuestInfo* quest);
    bool init(QuestInfo* quest);
    ~AchievementDetailPopUpView() override;
    void onEnter() override;

    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    // With one grid in a cell, the index of a cell and the index of a grid are the same number.
    unsigned numberOfGridsInCell(CCMultiColTableView*) override { return 1; }
    Size gridSizeForTable(CCMultiColTableView*) override { return {240, 70}; }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    // The default argument lets the method serve as a notification handler and be called directly.
    void refreshView(Object* = nullptr);
    void showIcons();
    void onRewardBtnClick(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_downNode, m_rewardListBG, m_rewardListNode, m_headNode;
    CCSafeObject<CCLabelZD> m_titleTxt, m_nameText, m_descTxt, m_rewardTitle;
    CCSafeObject<Button> m_rewardBtn;
    CCSafeObject<CCMultiColTableView> m_grid;
    QuestSummary m_summary;
    Ref<QuestInfo> m_quest;
};

}
