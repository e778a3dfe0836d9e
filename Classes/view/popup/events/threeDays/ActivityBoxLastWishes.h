#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// The first days in the main HUD: the time that is left, and how many rewards wait.
class ActivityBoxLastWishes : public CCAniNode, public LayoutOwner {
public:
    /// Null while the event is closed.
    static ActivityBoxLastWishes* create();
    bool init() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void refresh(float);

    CCSafeObject<Node> m_newNode;
    CCSafeObject<CCLabelZD> m_timeLabel, m_newQuesNum;
};

}
