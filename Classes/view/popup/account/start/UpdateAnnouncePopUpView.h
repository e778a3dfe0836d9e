#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Page with the release notes. Unused in the game.
class UpdateAnnouncePopUpView : public LayoutPopup {
public:
    static UpdateAnnouncePopUpView* create();
    bool init() override;

private:
    void showVersions();
    void setContent();
    /// Adds one line to the list of changes, and returns its height.
    float addLabelZD(int level, const std::string& number, const std::string& textId, float y);
    void onUpdateBtnClick(Object* sender, ControlEvent event);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_BG, m_container, m_notes;
    CCSafeObject<CCLabelZD> m_updateText;
    CCSafeObject<Button> m_updateBtn;
};

}
