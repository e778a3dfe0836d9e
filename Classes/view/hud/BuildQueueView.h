#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// A march of the player in the world map's list: where it stands and how long it still takes.
class BuildQueueView : public TableViewCell, public LayoutOwner {
public:
    static BuildQueueView* create(const std::string& text, int qid, int = 0, bool = false);
    void onEnter() override;
    void onExit() override;
    /// The speed-up button for "WB_speedup", else null.
    Node* getGuideNode(const std::string& name) const;
    bool init(int qid);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onEnterFrame(float seconds);
    void onCDClick(Object* sender, ControlEvent event);

    CCSafeObject<Node> m_bg, m_resourceNode, m_infoNode, m_marchNode, m_occupyNode, m_campNode;
    CCSafeObject<NineSlice> m_bar, m_bar_red, m_bar_green;
    CCSafeObject<CCLabelZD> m_timeLabel, m_nameLabel, m_timeLabel2, m_nameLabel2;
    CCSafeObject<Sprite> m_icon;
    CCSafeObject<Button> m_cdBtn;
    int m_qid = 0;
};

}
