#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// What a resource is for and where it comes from, with pictures.
class TipsWithPicView : public PopupBaseView, public LayoutOwner {
public:
    /// "Food", "Wood", "Iron", "Stone" or "Gold"; another kind leaves the guide empty.
    static TipsWithPicView* create(const std::string& kind);
    bool init(const std::string& kind);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onCloseBtnClick(Object* sender, ControlEvent event);
    void fillSections(const std::string& kind);

    // By number, from 1
    std::vector<CCSafeObject<CCLabelZD>> m_infoLabels;
    std::vector<CCSafeObject<Node>> m_spriteNodes, m_infoNodes;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<Button> m_closeBtn;
};

}
