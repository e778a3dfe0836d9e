#pragma once

#include <string>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CountChooser;
class TreatInfo;

/// Dialog that dismisses wounded soldiers of one type instead of healing them.
class FireSoldierView : public LayoutPopup {
public:
    static FireSoldierView* create(TreatInfo* wounded);
    bool init(TreatInfo* wounded);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreshNum();
    void goToDismissAction();
    void onAddClick(Object* sender, ControlEvent event);
    void onSubClick(Object* sender, ControlEvent event);
    void onFireBtnClick(Object* sender, ControlEvent event);
    void onCloseWindow(Object* sender, ControlEvent event);

    std::string m_kindId;  // the soldier type's id; not a pointer, because a new log-in replaces the TreatInfo records
    CCSafeObject<CountChooser> m_count;
    CCSafeObject<Node> m_sprBG, m_sliderContainer, m_editBoxNode;
    CCSafeObject<Button> m_fireBtn;
    CCSafeObject<CCLabelZD> m_titleLabel, m_fireLabel, m_confirmLabel, m_numMaxText;
};

}
