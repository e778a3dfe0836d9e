#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

/// Dialog with the terms of service and the privacy policy. In versions from some Korean app stores, the player must accept both before the
/// first log-in.
class KoreaPermitPopUPView : public LayoutPopup {
public:
    using Paragraphs = std::vector<std::string>;
    static KoreaPermitPopUPView* create(const std::string& title, const std::string&, const Paragraphs& terms, const std::string&,
                                        const Paragraphs& privacy);
    bool init(const std::string& title, const Paragraphs& terms, const Paragraphs& privacy);

private:
    using PopupBaseView::init;
    void onBtn1Click(Object* sender, ControlEvent event);
    void onBtn2Click(Object* sender, ControlEvent event);
    void checkPermit();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Button> m_btn1, m_btn2;
    CCSafeObject<Node> m_viewContainer1, m_viewContainer2;
    CCSafeObject<Label> m_title, m_title1, m_title2;
};

}
