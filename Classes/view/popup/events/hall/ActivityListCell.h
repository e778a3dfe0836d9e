#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/events/PhaseBar.h"

namespace game {

class CCLabelZD;

/// Row for one event: its phases, its state and the remaining time. If the event is a score event, a tap opens it.
class ActivityListCell : public TableViewCell, public LayoutOwner {
public:
    static ActivityListCell* create(ActivityEventObj* event, Node* listArea);
    /// `listArea` is unused: the table itself ignores touches outside the list.
    bool init(ActivityEventObj* event, Node* listArea);
    void onEnter() override;
    void onExit() override;
    void setData(ActivityEventObj* event);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void tick(float);
    void open();
    void onPaid(Object* offerId);
    void onOfferChanged(Object*);

    Ref<ActivityEventObj> m_event;
    PhaseBar m_phases;
    bool m_isAsking = false;
    CCSafeObject<Node> m_touchNode, m_totalNode;
    CCSafeObject<CCLabelZD> m_title_name, m_time, m_state, m_detailTF;
    CCSafeObject<Sprite> m_actBG;
};

/// Table cell that contains an `ActivityListCell` and creates a new one for each event.
class ActivityListNewCell : public TableViewCell {
public:
    static ActivityListNewCell* create(ActivityEventObj* event, Node* listArea);
    void setData(ActivityEventObj* event, Node* listArea);
};

}
