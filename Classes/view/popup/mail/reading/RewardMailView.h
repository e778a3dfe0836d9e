#pragma once

#include "Classes/view/popup/mail/reading/mailParts.h"
#include "Classes/view/popup/mail/reports/ReportView.h"

namespace game {

/// Page for a mail that may contain a reward. The page is laid out again when the reward has been collected.
class RewardMailView : public ReportView {
public:
    void onEnter() override;
    virtual void refreshContent(Object* = nullptr) { refill(); }

protected:
    static constexpr float textLeft = 45, textWidth = 550, blockGap = 10;

    bool mayDelete() const override;
    void askForReward(Outcome outcome);
    /// Appends a block to the list. Unlike `append`, takes the height from the block's content size.
    void appendBlock(Node* block, float gap = blockGap);
    /// Appends a label to the list, at this distance from the left edge and with at least this height.
    void appendText(Node* label, float left = textLeft, float leastHeight = 0);
};

/// Page with a mail's text and its links, and below them the reward and the buttons.
class TextMailView : public RewardMailView {
public:
    void onLinkClicked(Object* index);

protected:
    Outcome fetching() override { return Outcome(this).blocking(); }
    void addSections() final;
    virtual void addBody() = 0;
    /// Returns the buttons below the text, from left to right; if there are only two, from right to left.
    virtual std::vector<Button*> createButtons();
    /// Adds blocks between the reward and the buttons.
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
