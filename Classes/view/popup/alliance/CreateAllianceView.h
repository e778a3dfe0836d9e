#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class AllianceNameCheck;
class CCLabelZD;
class InputFieldMultiLine;

/// Dialog to found an alliance, with its name and introduction. The name is validated while the player types.
class CreateAllianceView : public LayoutPopup, public EditBoxDelegate {
public:
    /// The parameter has no effect.
    static CreateAllianceView* create(float);
    /// Returns a text with the price, and with the castle level from which founding is free.
    static std::string priceLine();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void addNameBox();
    void addIntroductionBox();
    void setTexts();
    void showPrice();
    void keepDraft(Object* = nullptr);

    /// Closes the dialog once another alliance has accepted the player: members cannot found one.
    void closeForMembers(Object*);
    void onCreated(Object* alliance);

    void ontClickCreate(Object* sender, ControlEvent event);
    void onCancelClick(Object* sender, ControlEvent event);
    void onClickCloseBtn(Object* sender, ControlEvent event);

    CCSafeObject<EditBox> m_nameBox;
    CCSafeObject<InputFieldMultiLine> m_introduction;
    CCSafeObject<AllianceNameCheck> m_nameCheck;

    // Nodes from the layout
    CCSafeObject<Node> m_nameNode, m_nameOkNode, m_second, m_iconGold;
    CCSafeObject<CCLabelZD> m_titleLabel, m_step1TitleLabel, m_step1ContentLabel, m_unionTitleTxt, m_allianceBtnTitle, m_createBtnCost;
    CCSafeObject<Button> m_btnCreate, m_btnCancel;
};

}
