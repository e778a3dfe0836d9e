#pragma once

#include <set>
#include <vector>

#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/model/chat/ChatInfo.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class InputFieldMultiLine;

/// The game's own chat window: the channels of the kingdom and the alliance, or the message board of one alliance.
class ChatView : public PopupBaseView,
                 public LayoutOwner,
                 public TableViewDataSource,
                 public TableViewDelegate,
                 public TouchDelegate,
                 public ChatServiceMessageListener {
public:
    /// Whether the input in the kingdom's channel is sent as a chat message or as a paid notice.
    enum State { Talking = 0, Proclaiming = 1 };

    /// `mode` is a `ChatInfo::Channel`; `id` is the alliance whose message board is shown.
    static ChatView* create(int mode, const std::string& id = "", int state = Talking);
    /// Opens this window with a channel of the kingdom or the alliance.
    static void openChannel(int channel, int state = Talking);
    bool init(int mode, const std::string& id, int state);
    void onEnter() override;
    void onExit() override;
    void askServer() override;

    void onCountryClick(Object* sender, ControlEvent event);
    void onUnionClick(Object* sender, ControlEvent event);
    void onChangeState(Object* sender, ControlEvent event);
    void onPostBtnClick(Object* sender, ControlEvent event);
    void sendNotice();

    long numberOfCellsInTableView(TableView* table) override;
    Size tableCellSizeForIndex(TableView* table, long index) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;
    void scrollViewDidScroll(ScrollView* table) override;
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void makeInput();
    void makeTable();
    void addNoticeHint();

    // Switching between channels
    void changeMode(int mode);
    void showMode();
    void showJointxt(bool shown);
    void onJoinClick(Object* sender, ControlEvent event);
    void askFirstPage();
    void switchState();
    bool isProclaiming() const;

    // List of messages
    void updateChat(Object* = nullptr);
    void arrange();
    void reloadAt(float offset);
    void askOlderLines();
    void endWaiting();
    void allowPull(float);

    // Input field and drafts
    void onAddlineEvent(Object*) { arrange(); }
    void onEditTextEvent(Object* = nullptr);
    void keyboardCallBack(Object* keyboard);
    void onInputFieldCloseEvent(Object*);
    void startNextLine();
    void onTaken(int channel, const std::string& typed);
    void keepDraft(Object* = nullptr);
    void showDraft(Object* = nullptr);
    struct SentLine {
        std::string text;
        int channel = 0, time = 0;
    };
    bool hasArrived(const SentLine& sent) const;
    void restoreDraft(const SentLine& sent);
    void fillInput(const std::string& text);
    std::string draftOf(int channel) const;

    // Sending messages, in ChatViewSending.cpp
    void countSecond(float) { ++m_secondsSinceSend; }
    void postOnBoard(const std::string& text);
    void getServerData(Object* rows);
    void callBackSuccess(const std::string& typed, const std::string& posted);
    void sureSendNoticeByPoint();
    void sureSendNoticeByTool() { proclaim(false); }
    void proclaim(bool paysGold);
    void cancelSendNotice() { startNextLine(); }

    int m_mode = 0, m_state = Talking, m_secondsSinceSend = 10;
    std::string m_id;
    /// The key under which the text in the input field is saved as a draft.
    std::string m_draftPage;
    /// On an alliance's message board: its messages while another page covers this one. That page may load another alliance's board into
    /// `ChatController::boardChats`, which all pages share.
    std::vector<ChatInfo> m_notes;
    /// Channels whose newest messages are being requested.
    std::set<int> m_asked;
    bool m_mayPull = true, m_isWaiting = false;
    float m_lastPull = 0, m_lift = 0;
    Rect m_listArea;
    float m_tabY = 0, m_editBgHeight = 0;

    CCSafeObject<TableView> m_table;
    CCSafeObject<InputFieldMultiLine> m_input;
    CCSafeObject<Node> m_infoList, m_tabNode, m_editNode, m_touchEditNode, m_editBg, m_editBGNode, m_aboveEditNode;
    CCSafeObject<Node> m_noticeBGNode, m_noticeTxtNode, m_joinNode;
    CCSafeObject<Button> m_countryBtn, m_unionBtn, m_sendBtn, m_btnState, m_joinBtn;
    CCSafeObject<CCLabelZD> m_inputNum, m_loadingMoreText, m_joinText;
};

}
