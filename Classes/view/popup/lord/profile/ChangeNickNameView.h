#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class InputFieldMultiLine;

/// Dialog that renames the lord. Checks the name while the player types, then takes the rename item or its price in gold.
class ChangeNickNameView : public LayoutPopup {
public:
    /// `itemId` has no effect.
    static ChangeNickNameView* create(const std::string& itemId);
    bool init() override;
    void onEnter() override;
    std::function<void()> getReopening() const override;

    /// Returns the id of the text that describes the fault of a name; "" for a valid name.
    static std::string faultOf(const std::string& name, bool isTaken);

private:
    void addInput();
    void showPrice();
    void chechNameFun(Object*);
    void checkSuccess(const std::string& name, Object* answer);
    void checkResult(Object* = nullptr);
    void showRoomLeft(Color3 color);
    void showVerdict(const std::string& fault);
    void onOkBtnClick(Object* sender, ControlEvent event);
    void onOKCostGold();
    void rename(int gold);
    void changeViewCloseCallBack(Object*) { closeSelf(); }
    void bindLayout(LayoutBinder& layout) override;

    bool m_isTaken = false, m_isRenaming = false;
    CCSafeObject<InputFieldMultiLine> m_input;
    CCSafeObject<Button> m_okBtn;
    CCSafeObject<CCLabelZD> m_btnText, m_goldNum, m_nickNameTitle, m_nameLabel, m_msgLabel;
    CCSafeObject<Node> m_goldIcon, m_nameNode, m_nameOkNode, m_bg;
};

}
