#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// What each group of places in a ranking gets.
class ActivityRewardView : public PopupBaseView, public LayoutOwner {
public:
    /// Chooses the title.
    enum Type { OfEvent, OfPhase, OfAlliances, OfMembers };
    /// "1", "2", "3", "4-10" and so on, from the last place of each group.
    static std::vector<std::string> bracketTitles(const std::string& lastPlaces);

    /// Rows with "reward"; those without a last place are left out.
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

/// One group of places with up to five rewards; each tells its name under the finger.
class ActivityRankReward : public Node, public LayoutOwner, public TouchDelegate {
public:
    static ActivityRankReward* create(const Array* rewards, bool isTop, const std::string& title);
    bool init(const Array* rewards, bool isTop, const std::string& title);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Counted from 1; 0 for none.
    std::size_t slotUnder(const Touch* touch) const;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { m_tipsNameNode->setVisible(false); }

    std::vector<std::string> m_names;
    std::vector<CCSafeObject<Node>> m_slots, m_pictures;  // from 1
    CCSafeObject<Node> m_flag_red, m_flag_blue, m_tipsNameNode, m_selected;
    CCSafeObject<CCLabelZD> m_rank, m_nameLabel;
};

}
