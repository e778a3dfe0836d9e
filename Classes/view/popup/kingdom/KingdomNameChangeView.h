/*
 * Declares a rename dialog that works on an OfficeInfo supplied by its caller and writes the
 * accepted name back into it.
 */
#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class OfficeInfo;

/// Dialog to rename the kingdom. Unused in the game.
class KingdomNameChangeView : public LayoutPopup {
public:
    static KingdomNameChangeView* create(OfficeInfo* king);
    bool init(OfficeInfo* king);

private:
    using PopupBaseView::init;
    void checkName(float);
    // `asked` is the name that the request was sent for, compared with m_name to drop outdated
    // answers.
    void checkNameCallBack(const std::string& asked, Object* result);
    void showVerdict(bool isGood);
    void onChangeNameClick(Object*, ControlEvent);
    void confirmFun1();
    void confirmFun2();
    void modifyNameSuccess(Object*);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_clickArea, m_nameOkNode;
    CCSafeObject<CCLabelZD> m_titleLabel, m_tip1, m_tip2;
    CCSafeObject<CCLabelZDTTF> m_kingTxt;
    CCSafeObject<EditBox> m_editBox;
    CCSafeObject<Button> m_nameBtn;
    CCSafeObject<OfficeInfo> m_king;
    // The text last seen in the edit box, whether or not it is acceptable.
    std::string m_name;
};

}
