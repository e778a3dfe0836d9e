#pragma once

#include <string>
#include <vector>

#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// Dialog about one skill: its current and next value, or the conditions that unlock it. Each press of the button spends one point.
class GeneralSkillUpdatePopUpView : public LayoutPopup {
public:
    static GeneralSkillUpdatePopUpView* create(GeneralSkillInfo* skill, GeneralInfo* general);
    bool init(GeneralSkillInfo* skill, GeneralInfo* general);
    void onEnter() override;
    void onExit() override;
    /// Returns the button for the tutorial to highlight; null while it is hidden.
    Node* getGuidNode() const { return m_updateBtn->isVisible() ? m_updateBtn.get() : nullptr; }
    void refreshView();

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showMastered();
    void showLocked();
    void showLearnable();
    float valueAt(int level) const;
    std::string valueText(float value) const;
    void showBar(Node* bar, int level);
    void onUpdateClick(Object* sender, ControlEvent event);
    void onClickCloseBtn(Object* sender, ControlEvent event);
    void saveSuccess(Object* object);
    void saveFail(Object* object);
    void showNewPoint(Object* object);

    CCSafeObject<GeneralInfo> m_general;
    CCSafeObject<GeneralSkillInfo> m_skill;
    int m_openLevel = 0;
    bool m_isSaving = false;
    CCSafeObject<Button> m_updateBtn;
    CCSafeObject<CCLabelZD> m_titleText, m_descriptionText, m_lvText, m_nextLVText, m_maxlvText, m_curProTxt, m_addTxt, m_unlockText;
    CCSafeObject<Node> m_clickArea, m_picContainer, m_proNode, m_progress, m_nextPro, m_lockNode, m_lockDetailNode;
    CCSafeObject<Node> m_curRomanNode, m_nextRomanNode, m_maxRomanNode, m_bgNode1, m_bgNode2;
};

}
