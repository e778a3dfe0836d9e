#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class PlayerInfo;
class RowList;

/// What both profiles share: a player's head, name and main figures above a list that fills when the server has answered.
/// The player's own name and head can be tapped to change them.
class ProfilePage : public PopupBaseView, public LayoutOwner {
public:
    void onEnter() override;
    void onExit() override;
    void askServer() override;

protected:
    bool initWithLayout(const char* name, PlayerInfo* shown);
    void showKingdom(bool shown);
    PlayerInfo& player() const;
    bool isOwn() const { return !m_other; }
    /// Fills the list anew.
    void RefreshContent();
    /// Shows the record as it is now.
    virtual void refreshPlayerData();
    /// The list's rows.
    virtual std::vector<Node*> initPlayerStats() = 0;
    void bindLayout(LayoutBinder& layout) override;

private:
    void onGetPlayerInfoCallback(Object* answer);
    void updatePlayerInfo(Object* result);
    void updatePlayerName(Object* = nullptr);
    void showHead();
    void onChangePic(Object*);
    void enableScroll(Object*);
    void openRename();
    void openPortraits();

    /// Null for the player himself, whose record is the model's.
    CCSafeObject<PlayerInfo> m_other;
    CCSafeObject<RowList> m_list;
    CCSafeObject<Node> m_head, m_picTouchNode, m_changPicSpr, m_nameTouchNode, m_nameSpr, m_infoList, m_infoBg;
    CCSafeObject<CCLabelZDTTF> m_nameTxt;
    CCSafeObject<CCLabelZD> m_serverTxt, m_powerTxt, m_levelTxt, m_killTxt;
    CCSafeObject<CCLabelZD> m_serverTxtValue, m_powerTxtValue, m_levelTxtValue, m_killTxtValue;
};

}
