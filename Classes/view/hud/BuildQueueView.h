#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class QueueInfo;
struct MarchInfo;

/// Row in the world map's list of the player's marches. Shows the state of the march and its remaining time.
class BuildQueueView : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static BuildQueueView* create(const std::string& text, int qid, int = 0, bool = false);
    void onEnter() override;
    void onExit() override;
    /// Returns the node that the tutorial refers to by this name: the speed-up button if `name` is "WB_speedup", otherwise null.
    Node* getGuideNode(const std::string& name) const;
    bool init(int qid);
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Returns the march that the row shows; null if the queue or its march no longer exists.
    MarchInfo* march() const;
    void setInfo(const MarchInfo& march, const QueueInfo& queue);
    void onEnterFrame(float seconds);
    void onCDClick(Object* sender, ControlEvent event);
    void confirmReturn();

    CCSafeObject<Node> m_bg, m_resourceNode, m_infoNode, m_marchNode, m_occupyNode, m_campNode;
    CCSafeObject<NineSlice> m_bar, m_bar_red, m_bar_green;
    CCSafeObject<CCLabelZD> m_timeLabel, m_nameLabel, m_timeLabel2, m_nameLabel2;
    CCSafeObject<Sprite> m_icon;
    CCSafeObject<Button> m_cdBtn;
    int m_qid = 0;
};

}
