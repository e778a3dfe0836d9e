#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

class DetectBgCell;
class DetectPlayerInfoCell;

/// Page for a scouting report, or for the notice that the player was scouted. The game opens `MailContentView` instead.
class DetectMailPopUpView : public ReportView {
public:
    static DetectMailPopUpView* create(MailInfo* mail) { return initialised(new DetectMailPopUpView, mail); }
    bool init(MailInfo* mail);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addSections() override;
    void tapped(Touch* touch) override;
    void onShareClick(Object* sender, ControlEvent event);

    Dictionary* report() const { return orEmpty(m_mail->detectReport); }
    void addPlayerInfo();
    void addResourceInfo();
    void coverWithShield(int rows);
    void addCityDefence();
    void addSelfHeroInfo();
    void addAllianceHelpInfo();
    void addFortInfo();
    void addTowerInfo();
    /// Adds a section with a caption and a number in its title. If `growth` is positive, it is added to the frame's height.
    DetectBgCell* addCountedSection(const char* captionId, const std::string& number, float growth = 0);
    /// Reduces a section to its title bar. `frame` must be the section that was added last.
    void resetCellBG(DetectBgCell* frame);

    CCSafeObject<DetectPlayerInfoCell> m_target;
    CCSafeObject<CCLabelZD> m_mailTitle;
};

}
