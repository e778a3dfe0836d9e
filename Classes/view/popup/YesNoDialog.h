#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Dialog that shows a message or asks a question. Each `show…` function opens a new dialog and returns it.
class YesNoDialog : public PopupBaseView, public LayoutOwner, public TouchDelegate {
public:
    /// A `gold` above 0 is the price on the Yes button. `select` adds a ticked check box, and is called at once and at each tap on the box.
    static YesNoDialog* show(const std::string& message, Callback* yes = nullptr, int gold = 0, bool = false, Callback* no = nullptr,
                             Callback* select = nullptr, const std::string& yesText = "", const std::string& icon = "");
    static YesNoDialog* show(const std::string& message, std::function<void()> yes, int gold = 0);
    static YesNoDialog* showYesDialog(const std::string& message, bool = false, Callback* yes = nullptr, bool = false);
    /// With `closeCallsYes`, the close button, the back key and a tap outside the dialog also call `yes`. `seconds` has no effect.
    static YesNoDialog* showVariableTitle(const std::string& message, Callback* yes, const std::string& yesTitle,
                                          bool closeCallsYes = false, int seconds = 0);
    static YesNoDialog* showQuitDialog(Callback* yes, bool = false);
    static YesNoDialog* marchAlertShow(const std::string& message, Callback* yes, Callback* no);
    static YesNoDialog* showButtonAndGold(const std::string& message, Callback* yes, const std::string& yesTitle, int gold,
                                          const std::string& = "");
    static YesNoDialog* showWithTitle(const std::string& title, const std::string& message, Callback* yes, const std::string& yesTitle,
                                      bool withNo = false);
    /// `priceType` chooses the icon: 0 wood, 1 stone, 2 iron, 3 food, 4 silver, 5 gold, 6 and 7 contribution. These are not the resource
    /// codes.
    static YesNoDialog* showButtonAndPriceType(const std::string& message, Callback* yes, const std::string& yesTitle, int priceType,
                                               int price);
    static YesNoDialog* showAllianceConfirm(const std::string& message, const std::string& yesTitle);
    static YesNoDialog* showConfirmCloseAllView(const std::string& message, const std::string& yesTitle);
    /// Shows a price that falls with the remaining time. The dialog closes when the time is over.
    static YesNoDialog* showTime(const std::string& message, Callback* yes, int seconds, const std::string& yesTitle,
                                 bool freeUnderFreeTime = true, int totalTime = 0, int totalGold = 0, int queueId = 0);
    /// Shows only the price on the Yes button; `yesTitle` has no effect.
    static YesNoDialog* showQueueConfirm(const std::string& title, Callback* yes, const std::string& line1, const std::string& line2,
                                         int seconds1, int seconds2, const std::string& yesTitle, int gold);
    static YesNoDialog* showTimeWithDes(const std::string& message, const std::string& description, int seconds);
    static YesNoDialog* gotoMailDialog(const std::string& title, const std::string& message, const std::string& yesTitle, Callback* yes);
    /// Tells the player that the gold is not enough, and offers to open the gold store, if there is one.
    static YesNoDialog* gotoPayTips();

    void onEnter() override;
    void onExit() override;

    /// Keeps the dialog above everything else. `mayBeClosed` lets its close button work.
    void keepOnTop(bool mayBeClosed = false);
    /// Whether `removeAllPopupView` closes this dialog although it is kept on top. True if it is there only so that the tutorial or an open
    /// dialog of the world map does not cover it.
    bool closesWithAll() const { return m_closesWithAll; }
    /// Ties the question to the queue's current job: the dialog closes when that job ends, so that a late Yes cannot affect the next one.
    void askAboutJob(int queueId);
    void hideNoButton();
    void showCancelButton();
    std::string getMessage() const { return m_message->getString(); }
    std::string getYesTitle() const;
    /// The text of a price in gold; "" if there is none.
    std::string getPrice() const;
    void setYesButtonTitle(const std::string& title);
    void setYesText(const std::string& title) { setYesButtonTitle(title); }
    void setYesEnabled(bool enabled) { m_btnOk->setEnabled(enabled); }
    void setNoButtonTitle(const std::string& title);
    /// Shows the No button, with this title, for a second action. The back key then closes the dialog without choosing either button.
    void offerSecondWay(const std::string& title);
    void setUpAutoClose();
    void addToSubLayer(Node* node);
    void clearSubLayer();
    void setYesCallback(Callback* callback) { m_yes = callback; }
    void setNoCallback(Callback* callback) { m_no = callback; }
    void setCloseCallback(Callback* callback) { m_close = callback; }
    void setSelCallback(Callback* callback) { m_select = callback; }
    Callback* getYesCallback() const { return m_yes; }
    Callback* getNoCallback() const { return m_no; }
    Callback* getCloseCallback() const { return m_close; }
    void setCloseOnNoButton(bool close) { m_closeOnNo = close; }
    void setDisableWhenTouched(bool disable) { m_disableWhenTouched = disable; }

    void keypressedBtnOk(Object* sender, ControlEvent event);
    void keypressedBtnCancel(Object* sender, ControlEvent event);
    bool answerBackKey() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool init(const std::string& message, const std::string& yesTitle, int seconds);

private:
    enum class Lines { Plain, None };
    static YesNoDialog* make(const std::string& message, const std::string& yesTitle, int seconds = 0);
    YesNoDialog* open();
    using PopupBaseView::init;
    void addMessage(const std::string& message);
    void arrange(Lines lines);
    void showPrice(const std::string& text, bool visible);
    void arrangeYesButton();
    void bindLayout(LayoutBinder& layout) override;

    void onClickNoticeBtn(Object* sender, ControlEvent event);
    void onCloseWindow(Object* sender, ControlEvent event);
    void tapOutside();
    void tellClosed();
    void closeAfterYes();
    void closeAfterNo();
    void updateTime(float seconds);
    void listenInTurn(Object* = nullptr);
    void followJob(Object* = nullptr);
    int secondsLeftOfJob() const;
    void showPriceForTime();
    int priceKind() const;
    void pressYes(float seconds);

    CCSafeObject<Button> m_btnOk, m_btnCancel, m_btnClose, m_noticeBtn;
    CCSafeObject<CCLabelZD> m_goldNum, m_btnText, m_btnCancelText, m_titleText, m_titleLabel, m_noticeLabel, m_yesTilteLabel;
    CCSafeObject<Sprite> m_goldIcon, m_noticeSpr;
    CCSafeObject<Node> m_noticeNode, m_priceNode, m_subNode, m_subLayer, m_sprBG, m_muteTimeNode;
    CCSafeObject<NineSlice> m_lineTop, m_lineBottom, m_itemBg;
    CCSafeObject<Label> m_message;

    CCSafeObject<Callback> m_yes, m_no, m_close, m_select;
    std::function<void()> m_function;
    std::vector<std::string> m_parts;
    std::string m_job;  // key of the job that the question is about; "" if there is none
    int m_touchPriority = 1;
    int m_endTime = 0, m_remaining = -1, m_queueId = 0, m_totalTime = 0, m_totalGold = 0;
    bool m_freeUnderFreeTime = true, m_closeOnNo = true, m_disableWhenTouched = false;
    bool m_thenAllianceInfo = false, m_thenCloseAll = false, m_hasSecondWay = false, m_closesWithAll = false;
};

/// Returns whether the player has this much gold; if not, opens `gotoPayTips`.
bool affords(int gold);

}
