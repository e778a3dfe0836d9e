#pragma once

#include <string>

#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CellList;

/// Base class of the leaderboards of players and alliances. The list is filled when the answer arrives.
class RankListView : public LayoutPopup {
public:
    void onEnter() override;
    void askServer() override { getRankData(); }

protected:
    /// `arrival` is the notification that is posted when the leaderboard has arrived.
    bool initBoard(const std::string& arrival, const std::string& title, const std::string& scoreCaption);
    void showOwnPlace(const std::string& caption, const std::string& place);
    void centreCaption();
    void offerTip();
    virtual void getRankData() = 0;
    /// Returns the outcome for the request that loads the leaderboard. The request blocks input only while the list is empty.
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
