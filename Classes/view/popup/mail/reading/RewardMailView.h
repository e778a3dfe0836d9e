#pragma once

#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

/// A mail that may carry a reward: it is laid out anew when the server has granted that, and cannot be deleted before.
class RewardMailView : public ReportView {
public:
    void onEnter() override;
    virtual void refreshContent(Object* = nullptr) { refill(); }

protected:
    static constexpr float textLeft = 45, textWidth = 550, blockGap = 10;

    bool mayDelete() const override;
    void askForReward(Outcome outcome);
    /// Takes a block of the layout into the list, as high as it is.
    void appendBlock(Node* block, float gap = blockGap);
    /// The same for a label, which starts at this distance from the left. It takes at least the height given.
    void appendText(Node* label, float left = textLeft, float leastHeight = 0);
};

/// A mail's text with its links, the reward below it, and buttons to take and to share that.
class TextMailView : public RewardMailView {
public:
    void onLinkClicked(Object* index);

protected:
    Outcome fetching() override { return Outcome(this).blocking(); }
    void addSections() final;
    virtual void addBody() = 0;
    /// Those that stand in a row below the text, in their order.
    virtual std::vector<Button*> createButtons();
    /// Between the reward and the buttons.
    virtual void addBlocks() {}

    Node* createText(float width);
    Button* createButton(const std::string& frame, const std::string& titleId, ControlMethod action);

private:
    void refrehsReward();
    void setAllBtnPosition();
    void showShareBtn();
    void onRewardClick(Object* sender, ControlEvent event);
    void onShareBtnClick(Object* sender, ControlEvent event);

    std::vector<std::string> m_links;
};

}
