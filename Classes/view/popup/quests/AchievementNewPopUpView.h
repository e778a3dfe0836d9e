/*
 * Declares the quest screen and the rows of its side quest list. The screen is both data source
 * and delegate of its table and passes quests to the table rows. A table row only forwards to the
 * entry inside it, which does the drawing and claiming. Screen and entry each keep their own
 * quest, button and blocked state, so a change to one part needs no change to the other.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/quests/QuestSummary.h"

namespace game {

/// Entry for one side quest.
class AchievementNewTaskCell : public CCAniNode, public LayoutOwner {
public:
    static AchievementNewTaskCell* create(QuestInfo* quest, int index);
    bool init(QuestInfo* quest, int index);
    ~AchievementNewTaskCell() override;
    void onEnter() override;
    void onExit() override;
    void setData(QuestInfo* quest, int index);
    Node* getGuideNode(const std::string& name) const;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void animationCallBack();
    void showButton();
    void onClaimEnd(Object*);
    void onGoToBtnClick(Object* sender, ControlEvent event);
    void onRewardBtnClick(Object* sender, ControlEvent event);
    void claim();

    CCSafeObject<Node> m_touchNode, m_picHead;
    CCSafeObject<CCLabelZD> m_titleTxt;
    CCSafeObject<Button> m_btnReward;
    QuestSummary m_summary;
    Ref<QuestInfo> m_quest;
    // True from the moment a claim is sent until it fails or the row has been drawn again. It
    // stops a second claim and makes the next `setData` play the change animation.
    bool m_isClaiming = false;
    /// Whether the button is grey because an earlier claim waits for its answer.
    bool m_isBlocked = false;
};

/// Table row that holds an `AchievementNewTaskCell`.
class AchievementNewTaskTableCell : public TableViewCell {
public:
    static AchievementNewTaskTableCell* create(QuestInfo* quest, int index);
    bool init(QuestInfo* quest, int index);
    // Relies on `m_cell`, which exists only after `init`.
    void setData(QuestInfo* quest, int index) { m_cell->setData(quest, index); }
    Node* getGuideNode(const std::string& name) const { return m_cell->getGuideNode(name); }

private:
    using Node::init;
    CCSafeObject<AchievementNewTaskCell> m_cell;
};

/// The quest screen: the recommended quest, and below it the first side quests.
class AchievementNewPopUpView : public LayoutPopup, public TableViewDataSource, public DefaultTableViewDelegate {
public:
    static AchievementNewPopUpView* create();
    bool init() override;
    ~AchievementNewPopUpView() override;
    void onEnter() override;
    Node* getGuideNode(const std::string& name) const;

    // Counts the screen's own copy of the list, not the controller's, so the count and the rows
    // agree between two reloads.
    long numberOfCellsInTableView(TableView*) override { return static_cast<long>(m_sideQuests.size()); }
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    /// Stops the player from pulling the top of the list down, away from the header.
    void scrollViewDidScroll(ScrollView* list) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void refreshView(Object* = nullptr);
    void setRecommendTaskInfo();
    void updateRecommendTask();
    void onClaimEnd(Object*);
    void reloadList();
    void onGoInfoBtnClick(Object* sender, ControlEvent event);
    void onRewardBtnClick(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_listContainer, m_headNode, m_recommandBG, m_contentbg;
    CCSafeObject<CCLabelZD> m_noQuestText, m_notaskLable, m_nameTxt, m_descTxt, m_labelMain, m_rewardStringLabel;
    CCSafeObject<Button> m_btnReward;
    CCSafeObject<TableView> m_table;
    QuestSummary m_summary;
    // Null if there is no quest to recommend, so each use has to check it.
    Ref<QuestInfo> m_quest;
    // Replaced only in `reloadList`, which must reload the table right after, since the table uses
    // these indices.
    std::vector<Ref<QuestInfo>> m_sideQuests;
    // Set by `updateRecommendTask`, so that the end of a claim redraws the header only if its
    // button was blocked.
    bool m_isBlocked = false;
};

}
