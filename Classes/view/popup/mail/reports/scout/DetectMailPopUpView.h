#pragma once

#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

class DetectBgCell;
class DetectPlayerInfoCell;

/// What scouts saw, a section for each thing that the report holds; or who scouted the player.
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
    /// Adds a frame headed by a caption and a number, grown by so much.
    DetectBgCell* addCountedSection(const char* captionId, const std::string& number, float growth = 0);
    /// Shrinks the frame that was added last to its title bar.
    void resetCellBG(DetectBgCell* frame);

    CCSafeObject<DetectPlayerInfoCell> m_target;
    CCSafeObject<CCLabelZD> m_mailTitle;
};

}
