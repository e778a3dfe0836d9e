#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Picture of a reward, centred on the node's position, with its name and amount below.
class GCMRewardCell : public Node, public LayoutOwner {
public:
    static GCMRewardCell* create(const std::string& name, const std::string& picture, const std::string& number);
    bool init(const std::string& name, const std::string& picture, const std::string& number);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_numLabel;
};

/// Dialog with the gifts of push notifications, which the player claims one at a time.
class GCMRewardView : public LayoutPopup {
public:
    /// Creates the dialog; returns null if there is no gift to claim.
    static GCMRewardView* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void updateInfo(int index);
    void showRewards(const std::string& rewards);
    void onCloseView(Object* sender, ControlEvent event);
    void onRewardClick(Object* sender, ControlEvent event);
    void onLeftBtnClick(Object* sender, ControlEvent event);
    void onRightBtnClick(Object* sender, ControlEvent event);

    CCSafeObject<Button> m_closeBtn, m_rewardBtn, m_leftBtn, m_rightBtn;
    CCSafeObject<CCLabelZD> m_rewardTitle, m_rewardContent;
    CCSafeObject<Node> m_rewardNode;
    std::string m_actId, m_flyText;
    int m_index = 0;
};

}
