#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The way to one leaderboard: 1 to 4 are those of players, 20 and 21 those of alliances.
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

/// All ways, in a block for players and one for alliances.
class AllRankList : public Node, public LayoutOwner {
public:
    static AllRankList* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_playerTitle, m_allianceTitle;
    CCSafeObject<Node> m_playerListNode, m_allianceListNode;
};

/// A compact group of ways with a list of its own.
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

/// Lets the player pick one of the six leaderboards.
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
