#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
struct ChatInfo;

/// List row for a message of a channel or a message board: its sender, its bubble, and the button for an invitation or a report.
class ChatCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    /// `id` is the alliance whose message board is shown. The row ignores touches outside `listNode`.
    static ChatCell* create(int channel, long index, Node* listNode, const std::string& id);
    bool init(int channel, long index, Node* listNode, const std::string& id);
    void onEnter() override;
    void onExit() override;

    void setData(int channel, long index, const std::string& id);
    static Size getTextDimension(const std::string& text);
    /// Returns the height of the row for this message. Rows that show the time are higher.
    static float heightOf(int channel, long index);

    void onTranslateClick();
    void onShieldClick();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    ChatInfo* line() const;

    void showPicture(const ChatInfo& line);
    void showName(const ChatInfo& line);
    void showText(const ChatInfo& line, bool translated);
    void showBubble(const ChatInfo& line, float growth);
    void showButton(const ChatInfo& line, float growth);

    void onButtonTap(const ChatInfo& line);
    void openActions(Point place);
    void setTranslation(Object* result, unsigned serial);

    int m_channel = 0, m_popupCount = 0;
    long m_index = 0;
    std::string m_id;
    bool m_showsTranslation = false;
    Weak<Node> m_listNode;
    float m_bubbleHeight = 0;
    CCSafeObject<Node> m_userNode, m_picNode, m_msgNode, m_topNode, m_touchNode1, m_touchNode2;
    CCSafeObject<CCLabelZDTTF> m_nameLabel, m_msgLabel;
    CCSafeObject<CCLabelZD> m_vipLabel, m_timeLabel;
    CCSafeObject<Sprite> m_left, m_right, m_otherRight, m_noticeleft, m_noticeright, m_mark;
    CCSafeObject<NineSlice> m_chatBG, m_chatSelfBG, m_sysBG, m_noticeBG;
    CCSafeObject<Button> m_joinBtn;
};

}
