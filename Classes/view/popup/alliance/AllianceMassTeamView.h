#pragma once

#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog to choose how long a rally waits for allies. Then opens the selection of troops.
class AllianceMassTeamView : public LayoutPopup {
public:
    static AllianceMassTeamView* create(int targetIndex);
    bool init(int targetIndex);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void choose(int choice);
    void onClickConfirm(Object* sender, ControlEvent event);

    int m_target = 0, m_choice = 1;

    // Nodes from the layout
    CCSafeObject<Node> m_viewBg, m_selectSpr;
    CCSafeObject<CCLabelZD> m_infoTxt, m_descTxt, m_btnCancelTitle, m_btnConfirmTitle;
    std::vector<CCSafeObject<Node>> m_box;
    std::vector<CCSafeObject<CCLabelZD>> m_txt;
};

}
