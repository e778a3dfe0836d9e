#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog that asks the player to rate the game in the store, with the answers now, later and never.
class EvaluationView : public LayoutPopup {
public:
    static EvaluationView* create();
    bool init() override;

private:
    void onNeverClick(Object*, ControlEvent);
    void onRateClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_touchNode;
    CCSafeObject<CCLabelZD> m_titileTTF, m_infoTTF;
    CCSafeObject<Button> m_rateBtn, m_laterBtn, m_neverBtn;
};

/// Base class of the dialogs for quests that the player completes outside the game. Unused in the game.
class PraiseTaskView : public LayoutPopup {
public:
    enum Platform { Store = 1, SocialPage = 2 };

    bool init(Platform platform);

private:
    using PopupBaseView::init;
    void onGoClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_touchNode;
    CCSafeObject<CCLabelZD> m_titleLabel, m_infoLabel;
    CCSafeObject<Button> m_goBtn;
    Platform m_platform = Store;
};

/// Dialog for the quest to rate the game. Unused in the game.
class FiveStarTaskView : public PraiseTaskView {
public:
    static FiveStarTaskView* create();
};

/// Dialog for the quest to like the game's page. Unused in the game.
class FacebookLikeView : public PraiseTaskView {
public:
    static FacebookLikeView* create();
};

}
