#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// HUD icon for the goals of the first days, with the remaining time and the number of rewards to claim.
class ActivityBoxLastWishes : public CCAniNode, public LayoutOwner {
public:
    /// Creates the icon; returns null while the event is closed.
    static ActivityBoxLastWishes* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void refresh(float);

    CCSafeObject<Node> m_newNode;
    CCSafeObject<CCLabelZD> m_timeLabel, m_newQuesNum;
};

}
