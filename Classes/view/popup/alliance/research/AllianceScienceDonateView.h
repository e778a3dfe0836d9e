#pragma once

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCStarBar;
class AllianceScienceInfo;

/// Dialog to donate resources to one research of the alliance, in one of three amounts. Unused in the game.
class AllianceScienceDonateView : public LayoutPopup {
public:
    static AllianceScienceDonateView* create(int scienceId);
    bool init(int scienceId);
    void onEnter() override;

private:
    struct Tier {
        int resource, amount, honour, progress;
        bool isOpen;
    };

    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    const AllianceScienceInfo& science() const;
    /// Returns one of the three amounts that a member can donate. `number` is 1, 2 or 3.
    Tier tier(int number) const;
    void showResearch();
    void showTier(int number);
    void showProgress(int progress);
    /// Whether members can donate to the research: not at the highest level, not while the research is running, and not once all donations
    /// for the next level are complete.
    bool takesDonations() const;
    void onAllianceScience(Object* scienceId);
    void onRefreshData(Object* = nullptr);
    void onEnterFrame(float);
    void onDonateClick(Object* sender, ControlEvent event);
    void onSendDonate(int number);
    void offerWhatIsMissing(int resource);
    void onCostCDDonate();
    void onPlayText(float);
    void onHideDonate(float);

    int m_scienceId = 0;
    bool m_isReady = true;
    int m_shownProgress = 0, m_targetProgress = 0, m_step = 1;
    CCSafeObject<CCStarBar> m_starBar;

    // Nodes from the layout
    CCSafeObject<CCLabelZD> m_nameLabel, m_desLabel, m_curLabel, m_curNumLabel, m_nextLabel, m_nextNumLabel, m_barLabel, m_noticeLabel,
        m_coolTimeLabel;
    CCSafeObject<Node> m_body, m_panel, m_mainNode, m_longNode, m_iconNode, m_starNode, m_bar, m_coolNode, m_jianTouSpr;
    std::vector<CCSafeObject<Node>> m_resIcon;
    std::vector<CCSafeObject<CCLabelZD>> m_donateLabel, m_conLabel, m_proLabel, m_getLabel;
    std::vector<CCSafeObject<Button>> m_btn;
};

}
