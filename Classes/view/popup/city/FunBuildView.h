#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class QueueInfo;
class RowList;

/// Dialog about a building: its purpose and its current values. Its buttons stop the building's job, demolish a building that the city may
/// have several of, and, for the castle, start moving buildings.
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
    /// The job in progress. By the time the player answers a question about it, the job may be over and another one in progress.
    struct Job {
        int qid, queueType;
        std::string key;
    };
    /// `onFirstCancelQueue` asks the player again whether to stop the job; `onLastCancelQueue` stops it.
    void onFirstCancelQueue(const Job& job);
    void onLastCancelQueue(const Job& job);
    /// Returns whether the job is already over. If so, updates the dialog.
    bool hasEnded(const Job& job);

    void updateInfo(Object* object = nullptr);
    void updateDetailList(const FunBuildInfo& building);
    void onEnterFrame(float seconds);
    /// Returns the building's construction, upgrade or demolition, or else a job in it that the player can stop, such as training; null if
    /// there is none. The job may already have ended.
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

/// Row with one effect of a building: its name, its value, and the bonus.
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
