#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCLabelZD;
class CCLabelZDBMFont;
class CCLabelZDTTF;
class LayoutBinder;

/// Nodes of the main HUD's layout, with the names that they have there. They are public because other screens use them, for example to show
/// coordinates or to point at buttons.
struct HudNodes {
    // The lord: picture, level, experience, power, VIP, stamina
    CCSafeObject<Node> m_UserNode, m_LvBG, m_pic, m_vipNode, m_powerAndBgNode, m_powerNode, m_powerParticleNode, m_expParticleNode,
        m_staminePro_Node;
    CCSafeObject<Sprite> m_playerBG, m_sprVipHui;
    CCSafeObject<NineSlice> m_expBar, m_stamineBar, m_staminePro;
    CCSafeObject<CCLabelZD> m_level;
    CCSafeObject<CCLabelZDBMFont> m_power, m_vipText;
    CCSafeObject<Button> m_status;

    // Resources and gold
    CCSafeObject<Node> m_upNode, m_UserResBg, m_woodBarNode, m_ironBarNode, m_foodBarNode, m_stoneBarNode, m_woodNode, m_ironNode,
        m_foodNode, m_stoneNode, m_moneyNode, m_goldNewNode, m_nodeGoldIcon, m_collectNode;
    CCSafeObject<Sprite> m_woodIcon, m_ironIcon, m_foodIcon, m_stoneIcon;
    CCSafeObject<NineSlice> m_rightResBg;
    CCSafeObject<CCLabelZD> m_wood, m_iron, m_food, m_stone;

    // The title bar of full-screen views, its gold button and the frame around the view
    CCSafeObject<Node> m_uiTitle, m_inUiTitle, m_goldNode, m_bottomNode, m_talentResetIconNode, m_resetCostNode, m_mailBtnsNode;
    CCSafeObject<Sprite> m_popupTitleBg1, m_titleLeftBGSprite, m_titleRightBGSprite, m_goldIconSprite, m_sprWarRecord;
    CCSafeObject<NineSlice> m_leftBar9Spr, m_rightBar9Spr, m_blackSide, m_numBG9Spr, m_shopBG_line;
    CCSafeObject<CCLabelZD> m_popupTitleName, m_popupTitleLevel, m_gold, m_goldName, m_resetPointLabel, m_goldWhiteLabel;
    CCSafeObject<Button> m_popupReturnBtn, m_closeBtn, m_goldBuyBtn, m_buyIconBtn, m_wrireMailBtn, m_cancelDelMailBtn, m_delAllMailBtn,
        m_delMailOpBtn, m_EquipBagBtn, m_EquipCrtBtn;

    // The row of buttons at the bottom
    CCSafeObject<Node> m_mainControlNode, m_bagTipNode, m_allianceAni, m_helpNode, m_helpNumBg, m_helpNumNode;
    CCSafeObject<Sprite> m_homeBG, m_homeBack, m_world, m_storeBG, m_store, m_allianceBG, m_alliance, m_mailBG, m_mailBGFlag2, m_MenuMore,
        m_bagTipBG;
    CCSafeObject<CCLabelZD> m_homeBackBtnTitle, m_worldBtnTitle, m_storeBtnLabel, m_allianceBtnTitle, m_mailBtnTitle, m_mailBtnTimes,
        m_MenuMoreName, m_bagTipNum, m_helpNum, m_helpNumTxt;

    // The chat line above the buttons
    CCSafeObject<ColorLayer> m_chatBG;
    CCSafeObject<Sprite> m_chatNewAlert;
    CCSafeObject<CCLabelZDTTF> m_messageText, m_chatName;

    // The quest line, which shows the recommended quest
    CCSafeObject<Node> m_UIQuestNode, m_questBG, m_questBG2, m_questIcon, m_questNameNode, m_questGoldNode, m_questAnimNode, m_questRecNode,
        m_questTipNode, m_questTipNpcNode;
    CCSafeObject<Sprite> m_questTipBG;
    CCSafeObject<NineSlice> m_questContextBG, m_questContextBG1, m_questRecSpr;
    CCSafeObject<CCLabelZD> m_questName, m_questTitle, m_questTipNum;

    // Teams of builders and the list of marches
    CCSafeObject<Node> m_buildNode, m_queueNode, m_queueCell, m_expansionNode, m_sprExpansion, m_sprPack, m_armyCDContainer;
    CCSafeObject<CCLabelZD> m_marchCntTTF, m_lbExpansion;
    CCSafeObject<Button> m_cdExpansion;

    // Events, warnings and offices at the right
    CCSafeObject<Node> m_otherPartNode, m_rightNode, m_rechargeNode, m_lastWishesNode, m_repayNode, m_activityEntryNode, m_limitActNode,
        m_limitActBg, m_fireNode, m_watchNode, m_kingsGiftNode, m_giftNode1, m_giftNode2, m_googlePlayNode, m_csNode, m_newuserHelpNode,
        m_frameEffNode;
    CCSafeObject<Sprite> m_newuserHelpBG;
    CCSafeObject<CCLabelZD> m_activityText, m_csLabel;

    // Message while a building is being moved
    CCSafeObject<Node> m_MoveBuildMsgNode;
    CCSafeObject<CCLabelZD> m_moveBuildLabel;
    CCSafeObject<Button> m_closeNodeBtn;

    // Coordinates and buttons on the world map
    CCSafeObject<Node> m_worldUINode, m_tileCoordinateNode, m_coordBG, m_mapButtonsNode, m_faveNode, m_miniNode, m_serverNode,
        m_directionNode, m_directionBg;
    CCSafeObject<Sprite> m_faveBG, m_miniBG, m_goHomeBtn;
    CCSafeObject<CCLabelZD> m_xCoordLabel, m_yCoordLabel, m_zCoordLabel, m_xCoordText, m_yCoordText, m_zCoordText, m_CoordTitleText,
        m_worldMapBtnLabel, m_worldColectBtnLabel, m_serverIdText, m_directionLabel;

    // Always hidden: for screens that are still to come
    CCSafeObject<Node> m_configNode, m_achNode, m_achNumBg;
    CCSafeObject<Sprite> m_configSet, m_general;
    CCSafeObject<CCLabelZD> m_homeText, m_configSetBtnTitle, m_achNum;
    CCSafeObject<Button> m_generalGambleBtn, m_achievementBtn;
    CCSafeObject<ColorLayer> m_generalGambleBtnHint;

protected:
    void bindNodes(LayoutBinder& layout);
};

}
