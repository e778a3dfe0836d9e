#pragma once

#include "Classes/view/popup/city/BuildingJobView.h"

namespace game {

class FunBuildInfo;
class RowList;

/// Dialog with the costs and gains of a building's next level, and the buttons that start the upgrade.
class BuildUpgradeView : public BuildingJobView {
public:
    /// Without a `plot`, the dialog upgrades the building with the id `buildingId`. With a `plot`, `buildingId` is a building type, and the
    /// dialog offers to build it on that plot; the game opens `BuildListView` for that instead.
    static BuildUpgradeView* create(int buildingId, int plot = 0);
    bool init(int buildingId, int plot);
    std::function<void()> getReopening() const override;

    /// For the tutorial: returns the button that starts the upgrade, if `id` is this building's id or type. With `id` 0 and the key
    /// "UF_resource", returns the first unmet requirement instead. Null if the button is disabled or all requirements are met.
    Node* getGuideNode(int id, const std::string& key) const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    Words words() const override;
    BuildingJob findJob() const override;
    bool start(int gold, bool goldPaysShortfall) override;
    void updateInfo(Object* object = nullptr) override;
    std::vector<std::string> warnings() const override;
    const char* closingNews() const override { return "msg_buildupgrade_close"; }
    void onClickCloseBtn(Object* sender, ControlEvent event);
    void showGains(const FunBuildInfo& building, const FunBuildInfo* next);
    void showBuilding(const FunBuildInfo& building, const FunBuildInfo* next);
    bool isCreation() const { return m_plot > 0; }

    int m_id = 0, m_plot = 0;
    CCSafeObject<Node> m_infoList, m_buildNode, m_gainNode, m_touchNode, m_panel, m_detailNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_lvLabel, m_nextLvLabel, m_nextMsgLabel, m_demandLabel, m_afterUpgradeLabel, m_meanwhileLabel;
    CCSafeObject<Sprite> m_arrowSprite;
    CCSafeObject<RowList> m_list;
};

/// Row with one gain of an upgrade: a picture, a name, and the value before and after.
class UpgradeResUpItem : public Node, public LayoutOwner {
public:
    static UpgradeResUpItem* create(const std::string& picture, const std::string& name, const std::string& before,
                                    const std::string& after);
    bool init(const std::string& picture, const std::string& name, const std::string& before, const std::string& after);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<Node> m_picNode;
    CCSafeObject<Sprite> m_arrowSprite;
    CCSafeObject<CCLabelZD> m_desLabel, m_beforeLabel, m_afterLabel;
};

}
