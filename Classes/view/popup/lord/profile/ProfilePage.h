#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class PlayerInfo;
class RowList;

/// Base of the two profile pages: a player's portrait, name and main figures, and a list. On the player's own profile, a tap on the name or
/// the portrait opens the dialog that changes it.
class ProfilePage : public LayoutPopup {
public:
    void onEnter() override;
    void askServer() override;

protected:
    bool initWithLayout(const char* name, PlayerInfo* shown);
    void showKingdom(bool shown);
    PlayerInfo& player() const;
    bool isOwn() const { return !m_other; }
    /// Replaces the rows of the list with new ones.
    void RefreshContent();
    /// Updates everything except the list from the player's record.
    virtual void refreshPlayerData();
    /// Creates the list's rows.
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

    /// The record of another player. Null on the player's own profile, whose record is in the model.
    CCSafeObject<PlayerInfo> m_other;
    CCSafeObject<RowList> m_list;
    CCSafeObject<Node> m_head, m_picTouchNode, m_changPicSpr, m_nameTouchNode, m_nameSpr, m_infoList, m_infoBg;
    CCSafeObject<CCLabelZDTTF> m_nameTxt;
    CCSafeObject<CCLabelZD> m_serverTxt, m_powerTxt, m_levelTxt, m_killTxt;
    CCSafeObject<CCLabelZD> m_serverTxtValue, m_powerTxtValue, m_levelTxtValue, m_killTxtValue;
};

}
