#pragma once

#include <string>
#include <vector>

#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class GeneralSkillCell;

/// A general's skill trees for war and growth, one per tab, with the spent and free points. The button to reset them is in the HUD.
class GeneralSkillListPopUpView : public LayoutPopup {
public:
    /// Creates the page. If `focusSkillId` is not "", the tree is scrolled to that skill.
    static GeneralSkillListPopUpView* create(GeneralInfo* general, const std::string& treeId, const std::string& focusSkillId = "");
    bool init(GeneralInfo* general, const std::string& treeId, const std::string& focusSkillId);
    void onEnter() override;
    void onExit() override;
    /// Returns the node that the tutorial highlights: the back button for "TA_back", the second tab for "TA_tag2", and a skill's cell for
    /// "TA_" followed by the skill's id.
    Node* getGuideNode(const std::string& area) const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;

    void onTabClick1(Object* sender, ControlEvent event);
    void onTabClick2(Object* sender, ControlEvent event);
    void onTabClick3(Object* sender, ControlEvent event);
    void openTab(int index);
    void saveData();

    void refreshView(bool first);
    void onSkillsChanged(Object* object);
    void showPoints(Object* object = nullptr);
    void showFreePoints(int points);
    GeneralSkillCell* cellOf(const std::string& skillId) const;
    /// Returns the distance from the top of the tree to the lower edge of the cell.
    float addCell(GeneralSkillInfo* skill);
    void addLine(Node* lines, const GeneralSkillInfo& skill);
    void scrollToFocus();
    void unLockSkill(Object* skillId);
    void refreshAfterUnlock(float seconds);

    // Functions for resetting skills, defined in GeneralSkillListPopUpViewReset.cpp
    void onClickReset(Object* object);
    void onSkillReset(Object* sender, ControlEvent event);
    void askForReset(const std::string& yesTextId);
    void chooseTree();
    void confirmResetSkill();
    void resetTalentByTool();
    void resetSuccess(Object* object);
    void flyPointsOf(const std::string& treeId, const Node* from);
    void delayPlayAni(float seconds);
    void playCountPoint(float seconds);

    CCSafeObject<GeneralInfo> m_general;
    std::string m_treeId, m_focusSkillId;
    int m_shownPoints = 0, m_countTicks = 0;
    bool m_skillsChanged = false, m_isResetting = false;
    CCSafeObject<ScrollView> m_scrollView;
    CCSafeObject<Node> m_container, m_parNode, m_aniContainer, m_expTxt;
    CCSafeObject<Button> m_tab1, m_tab2;
    CCSafeObject<CCLabelZD> m_nameTxt, m_tabTxt1, m_tabTxt2, m_tabValue1, m_tabValue2, m_generalSkillPoint;
};

}
