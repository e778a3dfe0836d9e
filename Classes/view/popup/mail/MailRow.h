#pragma once

#include <string>

#include "Classes/Ext/GUI/SwipeRow.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class MailInfo;

/// Base class of the rows in mail lists. A tap opens the mail, a swipe uncovers the delete button, and in edit mode a check box chooses the
/// mail. Without a mail, it is the list's last row, which shows that there are more.
class MailRow : public TableViewCell, public TouchDelegate, public LayoutOwner {
public:
    static constexpr int loadingTextTag = 10001;

    void onEnter() override;
    void onExit() override;

    void setData(MailInfo* mail, TableView* table);
    MailInfo* getMail() const { return m_mailInfo; }
    void showLoadingMoreAnim();
    /// Hides the delete button that a swipe has uncovered.
    void setDeleteStatusFlag(bool immediate);
    virtual void showReadPopUp() = 0;
    /// Cuts a text of more than `length` + 3 characters to `length` and "...".
    static void resizeString(std::string& text, int length);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

    // Labels of the row
    CCSafeObject<Label> m_nameText;
    CCSafeObject<CCLabelZD> m_timeText, m_unreadNumText;
    /// The summary, and three more labels for other texts on the same line.
    std::vector<CCSafeObject<Label>> m_labels;

protected:
    static constexpr int summaryLength = 40, nameLength = 23;

    MailRow(float openX, float tapHeight) : m_swipe(openX, 0), m_tapHeight(tapHeight) {}
    bool initRow(MailInfo* mail, TableView* table);
    void bindLayout(LayoutBinder& layout) override;
    virtual void refreshView() = 0;
    virtual void onDeleteMailCommand() = 0;
    /// Selects the mail for deletion, or deselects it if it is already selected.
    virtual void deleteMailByOp();
    void openConversationAnew() const;

    // Functions that show the mail in the row
    void showAge(float = 0);
    /// Shows and returns the badge for a reward that can be collected. Returns null if the mail has no such reward.
    Sprite* showAttachment(const std::string& frameName);
    void showEditMode(bool isChosen);
    void resetSummary(float fontSize, float width, Color3 color);
    void setSummary(std::string text, int length = 0);
    /// Shows these texts side by side on the line of the summary, in place of the summary.
    void showInLine(const std::vector<std::string>& texts);
    void showExploration();
    /// Shortens the summary if it is higher than `height`, unless other texts share its line.
    void fitSummary(float height);
    Sprite* showPicture(const std::string& name, bool mayGrow);
    /// Returns the name of the picture for the mail's type. "" stands for the default picture.
    std::string pictureOfReport() const;
    bool isPlayerAttacker() const;
    void calculateKillandLoss();

    CCSafeObject<MailInfo> m_mailInfo;
    CCSafeObject<Node> m_picNode, m_mailRwardIcon, m_rewardNode1;
    CCSafeObject<NineSlice> m_mailBg, m_deleteBG;
    CCSafeObject<Sprite> m_unreadNumBG, m_sprSel;
    bool m_isAttacker = false;
    std::int64_t m_killNum = 0, m_lossNum = 0;

private:
    void onTap(Touch* touch);
    void endTouch();
    void onDeleteMail();
    void onDeleteStatusFlag(Object*) { setDeleteStatusFlag(false); }
    void refreshRewardIcon(Object* uid);
    void showDelState(Object*);
    bool isAnotherRowOpen() const { return s_rowOpened && s_rowOpened != this; }

    static Weak<MailRow> s_rowOpened;
    Weak<TableView> m_tableView;
    CCSafeObject<Node> m_ccbNode, m_moveNode, m_editNode, m_touchMask;
    CCSafeObject<Button> m_deleteClick;
    CCSafeObject<CCLabelZD> m_loadingMoreText, m_deleteText;
    SwipeRow m_swipe;
    float m_tapHeight, m_rightEdgeX = 0;
    bool m_isTouched = false;
};

}
