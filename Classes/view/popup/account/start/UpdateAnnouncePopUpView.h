#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// What the newest version brings, and the way to it for who has an older one.
class UpdateAnnouncePopUpView : public PopupBaseView, public LayoutOwner {
public:
    static UpdateAnnouncePopUpView* create();
    bool init() override;

private:
    void showVersions();
    void setContent();
    /// Hangs a note into the list from y downwards, and tells its height.
    float addLabelZD(int level, const std::string& number, const std::string& textId, float y);
    void onUpdateBtnClick(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_BG, m_container, m_notes;
    CCSafeObject<CCLabelZD> m_updateText;
    CCSafeObject<Button> m_updateBtn;
};

}
