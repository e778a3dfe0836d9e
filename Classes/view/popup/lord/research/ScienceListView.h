#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class ScienceItemInfo;

/// The academy's page: one research tree per category, and a panel for the running research.
class ScienceListView : public LayoutPopup {
public:
    static ScienceListView* create(int buildingId);
    bool init(int buildingId);
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    /// Opens the tab at this position, counted from 1. Position 0 with `force` closes the page.
    void playClose(int position, bool force);
    /// Opens the tree that contains this research, and scrolls to it.
    void showScience(int typeId);
    /// Scrolls to this research if the open tree contains it.
    void setAttentionTo(int typeId);
    /// Returns the node that the tutorial highlights: for "SC1" the tab of the category `id`, for "SC2" the cell of the research `id`.
    Node* getGuideNode(const std::string& area, const std::string& id) const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTitle();
    void closeView(Object* object);

    void updateInfo();
    void heightBtnByIndex(int position);
    template <int position>
    void onTabClick(Object*, ControlEvent) {
        playClose(position, false);
    }
    std::vector<const ScienceItemInfo*> shownSciences() const;
    void updateScienceInfo(Object* object = nullptr);
    /// Returns the scroll offset at which the first row of the tree is visible.
    float topOffset() const;
    void newAddScienceLine(Object* object = nullptr);

    void showProgress(const ScienceItemInfo& science);
    void showScienceTiming(bool show, bool rebuild);
    void setUpgradeIcon(int categoryId, int rowId, int level);
    void onClearCDClick(Object* sender, ControlEvent event);
    void onListOKCostCD();
    void onScienceLocating(Object* sender, ControlEvent event);

    int m_buildingId = 0, m_shownCategory = -1, m_builtCategory = -1;
    std::map<int, int> m_tabMap;  // the category of each tab, by the tab's position
    int m_runningRow = -1;        // id of the table row whose icon is shown in the panel for the running research
    bool m_isTimingShown = false;
    float m_treeAreaHeight = 0, m_timingHiddenY = 0;
    CCSafeObject<ScrollView> m_scrollView;
    CCSafeObject<Node> m_lines;
    CCSafeObject<Node> m_infoList, m_infoBg, m_scienceTimeNode, m_progrossBar, m_selecetPicNode;
    CCSafeObject<Sprite> m_selecetPicBg;
    CCSafeObject<CCLabelZD> m_nameText, m_timeText, m_speedUpCostText, m_scienceProgressDesc2;
    CCSafeObject<Button> m_scienceSpeedUpBtn;
    std::vector<CCSafeObject<Button>> m_tabs;  // the tabs, indexed by their position, from 1
};

}
