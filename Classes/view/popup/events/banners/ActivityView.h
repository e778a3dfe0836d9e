#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Page for an event that has its own Lua script. Unused in the game.
class ActivityView : public PopupBaseView, public LayoutOwner {
public:
    static ActivityView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void addStory();
    void onClickRwdBtn(Object*, ControlEvent);

    Ref<ActivityEventObj> m_event;
    CCSafeObject<Node> m_picNode, m_listNode, m_labelNode;
    CCSafeObject<CCLabelZD> m_titleLabel, m_infoLabel;
    CCSafeObject<Button> m_rwdBtn;
};

}
