#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class AllianceEventInfo;
class AllianceInfo;
class CCLabelZD;

/// Row of `AllianceInfoView` that opens one of the alliance's features.
class AllianceFunCell : public Node, public LayoutOwner {
public:
    enum Feature { Members = 0, Wars = 1, Shop = 2, Help = 3, Board = 4 };

    static AllianceFunCell* create(Feature feature, AllianceInfo* alliance);
    bool init(Feature feature, AllianceInfo* alliance);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void showCount(Object* object = nullptr);
    void open();

    Feature m_feature = Members;
    CCSafeObject<AllianceInfo> m_alliance;

    // Nodes from the layout
    CCSafeObject<Node> m_iconNode, m_renderBG, m_helpNumNode;
    CCSafeObject<CCLabelZD> m_nameTxt, m_helpNumTxt;
};

/// Entry of the alliance's log in `AllianceInfoView`. The time is shown above the text, but only once for entries from about the same time.
class AllianceEventCell : public TableViewCell, public LayoutOwner {
public:
    static AllianceEventCell* create();
    static float heightOf(AllianceEventInfo* event, const AllianceEventInfo* newer);
    bool init() override;
    /// Shows the entry `event`. Whether the time is shown depends on `newer`, the next newer entry. If `isTeaser` is true, the text is
    /// shortened and the cell ignores taps.
    void setData(AllianceEventInfo* event, const AllianceEventInfo* newer, bool isTeaser = false);

private:
    void bindLayout(LayoutBinder& layout) override;
    void showKind();
    void flash();
    void act();

    CCSafeObject<AllianceEventInfo> m_event;

    // Nodes from the layout
    CCSafeObject<Node> m_icon, m_node2;
    CCSafeObject<NineSlice> m_cellBg, m_clickBg, m_stripe;
    CCSafeObject<CCLabelZD> m_timeTxt, m_contentTxt;
};

}
