#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class QueueInfo;
class RowList;

/// Tells about a building: what it is for and what it does now. Its job can be stopped here, and a building of which there
/// may be several torn down; the castle's page leads to moving buildings.
class FunBuildView : public PopupBaseView, public LayoutOwner {
public:
    static FunBuildView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onMoreClick(Object* sender, ControlEvent event);
    void onDestroyClick(Object* sender, ControlEvent event);
    void oncancelClick(Object* sender, ControlEvent event);
    void oncloseClick(Object* sender, ControlEvent event);
    void onYesDestroy();
    /// What goes on in the building. It may be over, and another one begun, before the player has answered.
    struct Job {
        int qid, queueType;
        std::string key;
    };
    /// Asks once more, then stops it.
    void onFirstCancelQueue(const Job& job);
    void onLastCancelQueue(const Job& job);
    /// Tells that the job was over before it could be stopped; false when it is not.
    bool hasEnded(const Job& job);

    void updateInfo(Object* object = nullptr);
    void updateDetailList(const FunBuildInfo& building);
    void onEnterFrame(float seconds);
    /// The building's own job, else what is trained, healed or found out in it and ends first; null when it rests.
    const QueueInfo* queue() const;
    Job job() const;

    int m_id = 0, m_qid = 0;
    std::string m_facts;
    float m_barWidth = 0;
    CCSafeObject<CCLabelZD> m_nameLabel, m_lvLabel, m_btnMsgLabel, m_progressTxt, m_nextMsgLabel, m_destroyLabel, m_detailTitle;
    CCSafeObject<Node> m_sprBG, m_infoList, m_picNode, m_destroyNode, m_progessNode, m_panel, m_detailNode, m_detailBtn;
    CCSafeObject<NineSlice> m_progress;
    CCSafeObject<RowList> m_list;
};

/// A line of what a building does: a name, the number, and what is added to it.
class BuildResCell : public Node, public LayoutOwner {
public:
    static BuildResCell* create(const std::string& picture, const std::string& name, const std::string& value, const std::string& bonus);
    bool init(const std::string& picture, const std::string& name, const std::string& value, const std::string& bonus);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<Node> m_picNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_valueLabel, m_addLabel;
};

}
