#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Dialog that lists the rewards for each group of places in a ranking.
class ActivityRewardView : public PopupBaseView, public LayoutOwner {
public:
    /// The ranking that the rewards are for. It determines the dialog's title.
    enum Type { OfEvent, OfPhase, OfAlliances, OfMembers };
    /// Returns a title for each group of places, such as "1", "2", "3" and "4-10". `lastPlaces` has the last place of each
    /// group.
    static std::vector<std::string> bracketTitles(const std::string& lastPlaces);

    /// `entries` contains one row per group of places, with its rewards in "reward". Rows without an entry in `lastPlaces` are omitted.
    static ActivityRewardView* create(const Array* entries, int type, const std::string& lastPlaces);
    bool init(const Array* entries, int type, const std::string& lastPlaces);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }
    void onHelpClick(Object*, ControlEvent);

    CCSafeObject<Node> m_infoList, m_touchNode;
    CCSafeObject<CCLabelZD> m_titleText;
};

/// One group of places with up to five rewards. Pressing a reward shows its name.
class ActivityRankReward : public Node, public LayoutOwner, public TouchDelegate {
public:
    static ActivityRankReward* create(const Array* rewards, bool isTop, const std::string& title);
    bool init(const Array* rewards, bool isTop, const std::string& title);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Returns the index of the touched reward, counted from 1, or 0 if the touch is on none.
    std::size_t slotUnder(const Touch* touch) const;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { m_tipsNameNode->setVisible(false); }

    std::vector<std::string> m_names;
    std::vector<CCSafeObject<Node>> m_slots, m_pictures;  // the frames and the icons of the rewards, both indexed from 1
    CCSafeObject<Node> m_flag_red, m_flag_blue, m_tipsNameNode, m_selected;
    CCSafeObject<CCLabelZD> m_rank, m_nameLabel;
};

}
