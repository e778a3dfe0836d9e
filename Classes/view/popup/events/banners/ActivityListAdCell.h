#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class ActivityEventObj;
class CCLabelZD;

/// Table cell that contains an event's banner. Unused in the game.
class ActivityListAdNewCell : public TableViewCell {
public:
    static ActivityListAdNewCell* create(ActivityEventObj* event);
    void setData(ActivityEventObj* event);
};

/// Banner of an event. Unused in the game.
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

/// Banner of an event that has its own Lua script. Unused in the game.
class ActivityAdLuaCell : public Node {
public:
    static ActivityAdLuaCell* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);

private:
    using Node::init;
};

}
