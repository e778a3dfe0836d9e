#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Asks for a rating in the store: now, later or never.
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

/// A quest that is done outside the game.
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

/// The quest to rate the game.
class FiveStarTaskView : public PraiseTaskView {
public:
    static FiveStarTaskView* create();
};

/// The quest to like the game's page.
class FacebookLikeView : public PraiseTaskView {
public:
    static FacebookLikeView* create();
};

}
