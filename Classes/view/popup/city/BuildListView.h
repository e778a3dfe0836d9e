#pragma once

#include "Classes/view/popup/city/BuildingJobView.h"

namespace game {

class ArcScrollViewVek;

/// Selection of the buildings that can be built on a free plot. Meanwhile the city shows the selected building on that plot.
class BuildListView : public BuildingJobView {
public:
    /// `index` is the position of the building to select, counted from the right end, or −1 for one that a quest asks for. The tutorial can
    /// select another one.
    static BuildListView* create(int plot, int index);
    bool init(int plot, int index);
    void onEnter() override;
    void onExit() override;
    std::function<void()> getReopening() const override;

    /// For the tutorial: returns the build button for the key "build", or null if the button is disabled. If the key is a building type,
    /// moves that building to the middle and returns null.
    Node* getGuideNode(const std::string& key);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    Words words() const override;
    BuildingJob findJob() const override;
    bool start(int gold, bool goldPaysShortfall) override;
    void updateInfo(Object* object = nullptr) override;
    int hudMode() const override { return HudBuilding; }
    const char* closingNews() const override { return "msg_buildlist_close"; }
    void closeView(Object* object) override;
    void onCreateOrUpClick(Object* sender, ControlEvent event) override;
    void onClickCloseBtn(Object* sender, ControlEvent event);
    void onLeftClick(Object* sender, ControlEvent event);
    void onRightClick(Object* sender, ControlEvent event);

    void onInitEnd(float seconds);
    void findTypes();
    void addList(int index);
    void arcButtonClick();
    int chosenType() const;

    std::vector<int> m_types;
    int m_plot = 0, m_wantedType = 0;
    CCSafeObject<ArcScrollViewVek> m_arc;
    CCSafeObject<Node> m_touchArea, m_arcNode;
    CCSafeObject<CCLabelZD> m_nextMsgLabel, m_swipeLabel;
    CCSafeObject<Button> m_leftBtn, m_rightBtn;
};

}
