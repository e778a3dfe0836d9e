#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Button that opens a leaderboard: entries 1 to 4 are for players, 20 and 21 for alliances.
class AllRankListSmallCell : public Node, public LayoutOwner {
public:
    static AllRankListSmallCell* create(int entry);
    bool init(int entry);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_cellBG;
    CCSafeObject<Node> m_icon;
    CCSafeObject<CCLabelZD> m_nameLabel;
};

/// All buttons that open leaderboards, in one block for players and one for alliances.
class AllRankList : public Node, public LayoutOwner {
public:
    static AllRankList* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_playerTitle, m_allianceTitle;
    CCSafeObject<Node> m_playerListNode, m_allianceListNode;
};

/// Block of buttons that open the leaderboards. Unused in the game.
class AllRankListCell : public Node, public LayoutOwner {
public:
    enum Group { Players = 1, Alliances, Both };

    static AllRankListCell* create(int group);
    bool init(int group);

private:
    using Node::init;
    void showEntries(const std::vector<int>& entries);
    void onMoreBtnClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_bg1;
    CCSafeObject<Node> m_top1, m_headNode, m_listNode;
    CCSafeObject<CCLabelZD> m_nameLabel;
    ScrollView* m_list = nullptr;
};

/// Page to choose one of the six leaderboards.
class AllRankListPopUpView : public LayoutPopup {
public:
    static AllRankListPopUpView* create();
    bool init() override;
    void onEnter() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_infoList;
};

}
