#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// The table's frame around a banner of either kind.
class ActivityListAdNewCell : public TableViewCell {
public:
    static ActivityListAdNewCell* create(ActivityEventObj* event);
    void setData(ActivityEventObj* event);
};

/// An event's picture with its name, a line about it and its countdown. A tap opens what fits the event.
class ActivityListAdCell : public TableViewCell, public LayoutOwner {
public:
    static ActivityListAdCell* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);
    void setData(ActivityEventObj* event);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void arrange(Sprite* picture);
    void tick(float);
    void open();

    Ref<ActivityEventObj> m_event;
    CCSafeObject<Node> m_activityAdImg, m_bgNode;
    CCSafeObject<CCLabelZD> m_timeLabel1, m_nameTTF, m_infoTTF;
};

/// The banner of an event that a script draws.
class ActivityAdLuaCell : public Node {
public:
    static ActivityAdLuaCell* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using Node::init;
};

}
