#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CellList;

/// What the leaderboards of players and of alliances share: the own place above a list that fills when the board has come.
class RankListView : public LayoutPopup {
public:
    void onEnter() override;
    void onExit() override;
    void askServer() override { getRankData(); }

protected:
    /// `arrival`: the notification that tells of the board.
    bool initBoard(const std::string& arrival, const std::string& title, const std::string& scoreCaption);
    void showOwnPlace(const std::string& caption, const std::string& place);
    void centreCaption();
    void offerTip();
    virtual void getRankData() = 0;
    /// For the board's request. Only an empty page keeps the player waiting.
    Outcome waiting() const;
    virtual void updateInfo() = 0;
    void refreashData(Object*);
    void onTipBtnClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_rankTitle, m_rankText, m_textTitle1, m_textTitle2;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<Button> m_tipBtn;
    CellList* m_list = nullptr;

private:
    std::string m_arrival, m_title;
};

}
