#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that offers a reward for a post about the game. Unused in the game.
class ShareView : public LayoutPopup {
public:
    static ShareView* create();
    bool init() override;
    void onEnter() override;

private:
    void showRewards();
    void onRewardClick(Object*, ControlEvent);
    void onFeedResult(Object* object);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_rewardTitle;
    CCSafeObject<Node> m_rewardNode;
    CCSafeObject<Button> m_rewardBtn;
};

}
