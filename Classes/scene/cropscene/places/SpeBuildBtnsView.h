#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Ring of round buttons for the tavern. The game never shows it.
class SpeBuildBtnsView : public CCAniNode, public LayoutOwner, public TouchDelegate {
public:
    static SpeBuildBtnsView* create();
    /// Whether the lottery is open, and the app store that the game comes from allows it.
    static bool hasLottery();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void doShow(int specialId);
    void doHide();
    int getBuildId() const { return m_buildId; }
    bool ccTouchBegan(Touch* touch) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onAnimationEnd();
    void onBtnClick(Object* sender, ControlEvent event);
    void onClickFunc(int index);

    int m_buildId = 0;
    std::vector<std::string> m_actionIds;      // text ids of the buttons' captions, in the order of the buttons
    std::vector<CCSafeObject<Button>> m_btns;  // the first button has the index 1, as in its name in the layout
    std::vector<CCSafeObject<Node>> m_icons;
    std::vector<CCSafeObject<CCLabelZD>> m_names;
    CCSafeObject<Node> m_spdNode, m_touchNode;
    CCSafeObject<CCLabelZD> m_nameLabel;
};

}
