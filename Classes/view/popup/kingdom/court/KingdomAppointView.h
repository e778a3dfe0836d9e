#pragma once

#include <string>

#include "Classes/view/popup/kingdom/court/CourtView.h"

namespace game {

class CCLabelZD;
class OfficeInfo;

/// Page on which the king gives a player a vacant office, or dismisses the holder of an office.
class KingdomAppointView : public CourtView {
public:
    static KingdomAppointView* create(const std::string& uid, const std::string& name);
    bool init(const std::string& uid, const std::string& name);
    void onEnter() override;

private:
    using PopupBaseView::init;
    void askServer() override;
    void getOfficersData(Object* answer);
    void clickCellHandle(Object* officeId);
    void appointedFun();
    void appointedSuccess(Object* result);
    void removeAppointedFun();
    void removeAppointedSuccess(Object*);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_topLabel;
    CCSafeObject<Node> m_infoList;
    std::string m_uid, m_name;
    OfficeInfo* m_selected = nullptr;
};

}
