#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class QueueInfo;

/// Cell for one item in the strip of speed-up items.
class PropSpeedupCell : public Node, public LayoutOwner {
public:
    static PropSpeedupCell* create(int itemId);
    bool init(int itemId);
    int getItemID() const { return m_itemId; }
    void showSelected(bool selected) { m_selected->setVisible(selected); }
    /// Sets a function that runs when the item is tapped.
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onClick(Object* sender, ControlEvent event);

    int m_itemId = 0;
    std::function<void()> m_callback;
    CCSafeObject<CCLabelZD> m_lblName, m_lblCount;
    CCSafeObject<Node> m_nodeIcon, m_selected;
};

/// Dialog that shortens a job with speed-up items. Shows the job's present progress, and the progress after using the selected item.
class PropSpeedupView : public LayoutPopup, public ScrollViewDelegate {
public:
    /// Opens the dialog. `propType` is the kind of items that fit the job, see `rules::speedUpKind`.
    static PropSpeedupView* show(int propType, int buildingId, int qid);
    /// Creates the dialog for the queue's current job. Unused in the game.
    static PropSpeedupView* create(int qid);
    bool init(int propType, int buildingId, int qid);
    void onEnter() override;
    void onExit() override;
    int getPropType() const { return m_propType; }
    int getBuildingID() const { return m_buildingId; }
    int getQID() const { return m_qid; }

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onConfirm(Object* sender, ControlEvent event);
    void onCloseWindow(Object* sender, ControlEvent event);

    void onArrowClick(Object* sender, ControlEvent event);
    void scrollViewDidScroll(ScrollView* strip) override;
    void finishForFree(const QueueInfo& job);
    void useSelected();

    void initDataList();
    void updateItems(Object* object);
    void select(int itemId);
    void onEnterFrame(float seconds);
    void onQueueRemoved(Object* qid);
    bool askServer(int itemId, Outcome outcome);
    /// The job's queue; null once the job is over.
    const QueueInfo* queue() const;

    int m_propType = 0, m_buildingId = 0, m_qid = 0, m_selectedItem = 0;
    float m_barWidth = 0;
    std::vector<CCSafeObject<PropSpeedupCell>> m_cells;
    CCSafeObject<ScrollView> m_strip;
    CCSafeObject<Node> m_sprBG, m_nodeProp;
    CCSafeObject<NineSlice> m_progressTime, m_progressTimeAdd;
    CCSafeObject<CCLabelZD> m_progressTxt, m_lblInfo, m_lblTitle, m_confirmLabel;
    CCSafeObject<Button> m_confirmBtn, m_arrowLeft, m_arrowRight;
};

}
