#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog with pictures that explains the use and the sources of a resource.
class TipsWithPicView : public LayoutPopup {
public:
    /// `kind` is "Food", "Wood", "Iron", "Stone" or "Gold"; any other value leaves the dialog empty.
    static TipsWithPicView* create(const std::string& kind);
    bool init(const std::string& kind);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onCloseBtnClick(Object* sender, ControlEvent event);
    void fillSections(const std::string& kind);

    // Nodes with numbered names in the layout, such as "m_infoLabel2". The index is this number.
    std::vector<CCSafeObject<CCLabelZD>> m_infoLabels;
    std::vector<CCSafeObject<Node>> m_spriteNodes, m_infoNodes;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<Button> m_closeBtn;
};

}
