#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/city/BuildingJob.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Base of the screens that start a building job: one button lets it take its time, the other one buys it whole.
///
/// Before a job starts the player is asked whether gold may pay for what is missing, and whether hired builders shall stay
/// longer. What else stands in the way the controller tells.
class BuildingJobView : public PopupBaseView, public LayoutOwner {
public:
    void onEnter() override;
    void onExit() override;
    void askServer() override { updateInfo(); }

protected:
    /// What the dialogs call the job.
    struct Words {
        std::string title;   // of the building
        std::string start;   // the button's caption
        std::string paying;  // asks whether to pay for what is missing
        std::string rent;    // tells how long the job takes
    };
    virtual Words words() const = 0;
    /// As things are now.
    virtual BuildingJob findJob() const = 0;
    /// False when the player was told why not.
    virtual bool start(int gold, bool goldPaysShortfall) = 0;
    /// Everything anew.
    virtual void updateInfo(Object* object = nullptr) = 0;
    /// What the player has to agree to first.
    virtual std::vector<std::string> warnings() const { return {}; }
    virtual void closeView(Object* object);
    /// The city's main HUD stays around these dialogs, also when a shop's page has sent the player back here.
    virtual int hudMode() const { return HudCity; }
    /// The name of the notification that closes this view.
    virtual const char* closingNews() const = 0;

    void bindLayout(LayoutBinder& layout) override;
    virtual void onCreateOrUpClick(Object* sender, ControlEvent event);
    void setCaptions(const std::string& inTime, const std::string& atOnce = "");
    /// Prices, time and buttons. A locked job cannot be started at all.
    void showJob(const BuildingJob& job);
    void showPresentPrice(Object* object);
    /// One row for each thing that the job needs, and for the builders when all are busy.
    std::vector<Node*> makeRows(const BuildingJob& job, Node* list, int ownerId, int source) const;
    static Words wordsOfConstruction(int type);
    /// Closes all views when it has started.
    static bool startConstruction(int type, int plot, int gold, bool goldPaysShortfall);

    BuildingJob m_job;
    CCSafeObject<Button> m_upBtn, m_instantBtn;
    CCSafeObject<CCLabelZD> m_upBtnMsgLabel, m_btnMsgLabel, m_timeLabel, m_inBtnGoldNum;
    CCSafeObject<Node> m_btnNode, m_inBtnNode;

private:
    void onInstantClick(Object* sender, ControlEvent event);
    /// Asks the warnings one after the other, then goes on.
    void warn(std::vector<std::string> open, std::function<void()> then);
    void askForBuilders();
    void payForMissing();
    void buy();
    void launch(int agreedGold, bool goldPaysShortfall);
};

}
