#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/city/BuildingJob.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Base of the dialogs that start a building job. One button starts the job; a second one, which some dialogs lack, buys its immediate
/// completion.
///
/// Before a job starts, the dialog asks the player whether to pay gold for missing resources, and whether to extend the hire of builders
/// who would leave too early.
class BuildingJobView : public PopupBaseView, public LayoutOwner {
public:
    void onEnter() override;
    void askServer() override { updateInfo(); }

protected:
    /// The texts that the dialogs use for this job.
    struct Words {
        std::string title;   // name of the building or the land
        std::string start;   // caption of the button that starts the job
        std::string paying;  // question whether to pay for missing resources
        std::string rent;    // text before the job's duration in the question whether to extend the builders' hire
    };
    virtual Words words() const = 0;
    /// Calculates the job's costs and duration from the current state.
    virtual BuildingJob findJob() const = 0;
    /// Starts the job and pays this much gold for it. Returns false if the job did not start.
    virtual bool start(int gold, bool goldPaysShortfall) = 0;
    /// Redraws the whole dialog.
    virtual void updateInfo(Object* object = nullptr) = 0;
    /// Questions that the player has to accept before the job starts.
    virtual std::vector<std::string> warnings() const { return {}; }
    virtual void closeView(Object* object);
    /// The mode that the main HUD gets each time this dialog is shown.
    virtual int hudMode() const { return HudCity; }
    /// The name of a notification that closes this view. The game does not post it.
    virtual const char* closingNews() const = 0;

    void bindLayout(LayoutBinder& layout) override;
    virtual void onCreateOrUpClick(Object* sender, ControlEvent event);
    void setCaptions(const std::string& inTime, const std::string& atOnce = "");
    /// Shows price and time, and disables the buttons of a locked job.
    void showJob(const BuildingJob& job);
    void showPresentPrice(Object* object);
    /// Creates one row for each requirement of the job, and one for the builders if the job has to wait for them.
    std::vector<Node*> makeRows(const BuildingJob& job, Node* list, int ownerId, int source) const;
    static Words wordsOfConstruction(int type);
    /// Starts the construction and closes all views. Returns false, and closes nothing, if the construction could not start.
    static bool startConstruction(int type, int plot, int gold, bool goldPaysShortfall);

    BuildingJob m_job;
    CCSafeObject<Button> m_upBtn, m_instantBtn;
    CCSafeObject<CCLabelZD> m_upBtnMsgLabel, m_btnMsgLabel, m_timeLabel, m_inBtnGoldNum;
    CCSafeObject<Node> m_btnNode, m_inBtnNode;

private:
    void onInstantClick(Object* sender, ControlEvent event);
    /// Asks the questions in `open` one after the other, and runs `then` when the player has accepted all of them.
    void warn(std::vector<std::string> open, std::function<void()> then);
    void askForBuilders();
    void payForMissing();
    void buy();
    void launch(int agreedGold, bool goldPaysShortfall);
};

}
