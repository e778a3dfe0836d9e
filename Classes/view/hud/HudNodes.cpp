#include "Classes/view/hud/HudNodes.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

void HudNodes::bindNodes(LayoutBinder& layout) {
    // The lord: picture, level, experience, power, VIP, stamina
    BIND_MEMBERS(layout, m_UserNode, m_LvBG, m_pic, m_vipNode, m_powerAndBgNode, m_powerNode, m_powerParticleNode, m_expParticleNode,
                 m_staminePro_Node, m_playerBG, m_sprVipHui, m_expBar, m_stamineBar, m_staminePro, m_level, m_power, m_vipText, m_status);
    // Resources and gold
    BIND_MEMBERS(layout, m_upNode, m_UserResBg, m_woodBarNode, m_ironBarNode, m_foodBarNode, m_stoneBarNode, m_woodNode, m_ironNode,
                 m_foodNode, m_stoneNode, m_moneyNode, m_goldNewNode, m_nodeGoldIcon, m_collectNode, m_woodIcon, m_ironIcon, m_foodIcon,
                 m_stoneIcon, m_rightResBg, m_wood, m_iron, m_food, m_stone);
    // The title bar of full-screen views, its gold button and the frame around the view
    BIND_MEMBERS(layout, m_uiTitle, m_inUiTitle, m_goldNode, m_bottomNode, m_talentResetIconNode, m_resetCostNode, m_mailBtnsNode,
                 m_popupTitleBg1, m_titleLeftBGSprite, m_titleRightBGSprite, m_goldIconSprite, m_sprWarRecord, m_leftBar9Spr,
                 m_rightBar9Spr, m_blackSide, m_numBG9Spr, m_shopBG_line, m_popupTitleName, m_popupTitleLevel, m_gold, m_goldName,
                 m_resetPointLabel, m_goldWhiteLabel, m_popupReturnBtn, m_closeBtn, m_goldBuyBtn, m_buyIconBtn, m_wrireMailBtn,
                 m_cancelDelMailBtn, m_delAllMailBtn, m_delMailOpBtn, m_EquipBagBtn, m_EquipCrtBtn);
    // The row of buttons at the bottom
    BIND_MEMBERS(layout, m_mainControlNode, m_bagTipNode, m_allianceAni, m_helpNode, m_helpNumBg, m_helpNumNode, m_homeBG, m_homeBack,
                 m_world, m_storeBG, m_store, m_allianceBG, m_alliance, m_mailBG, m_mailBGFlag2, m_MenuMore, m_bagTipBG, m_homeBackBtnTitle,
                 m_worldBtnTitle, m_storeBtnLabel, m_allianceBtnTitle, m_mailBtnTitle, m_mailBtnTimes, m_MenuMoreName, m_bagTipNum,
                 m_helpNum, m_helpNumTxt);
    // The chat line above the buttons
    BIND_MEMBERS(layout, m_chatBG, m_chatNewAlert, m_messageText, m_chatName);
    // The quest line, which shows the recommended quest
    BIND_MEMBERS(layout, m_UIQuestNode, m_questBG, m_questBG2, m_questIcon, m_questNameNode, m_questGoldNode, m_questAnimNode,
                 m_questRecNode, m_questTipNode, m_questTipNpcNode, m_questTipBG, m_questContextBG, m_questContextBG1, m_questRecSpr,
                 m_questName, m_questTitle, m_questTipNum);
    // Teams of builders and the list of marches
    BIND_MEMBERS(layout, m_buildNode, m_queueNode, m_queueCell, m_expansionNode, m_sprExpansion, m_sprPack, m_armyCDContainer,
                 m_marchCntTTF, m_lbExpansion, m_cdExpansion);
    // Events, warnings and offices at the right
    BIND_MEMBERS(layout, m_otherPartNode, m_rightNode, m_rechargeNode, m_lastWishesNode, m_repayNode, m_activityEntryNode, m_limitActNode,
                 m_limitActBg, m_fireNode, m_watchNode, m_kingsGiftNode, m_giftNode1, m_giftNode2, m_googlePlayNode, m_csNode,
                 m_newuserHelpNode, m_frameEffNode, m_newuserHelpBG, m_activityText, m_csLabel);
    // Message while a building is being moved
    BIND_MEMBERS(layout, m_MoveBuildMsgNode, m_moveBuildLabel, m_closeNodeBtn);
    // Coordinates and buttons on the world map
    BIND_MEMBERS(layout, m_worldUINode, m_tileCoordinateNode, m_coordBG, m_mapButtonsNode, m_faveNode, m_miniNode, m_serverNode,
                 m_directionNode, m_directionBg, m_faveBG, m_miniBG, m_goHomeBtn, m_xCoordLabel, m_yCoordLabel, m_zCoordLabel, m_xCoordText,
                 m_yCoordText, m_zCoordText, m_CoordTitleText, m_worldMapBtnLabel, m_worldColectBtnLabel, m_serverIdText, m_directionLabel);
    // Always hidden: for screens that are still to come
    BIND_MEMBERS(layout, m_configNode, m_achNode, m_achNumBg, m_configSet, m_general, m_homeText, m_configSetBtnTitle, m_achNum,
                 m_generalGambleBtn, m_achievementBtn, m_generalGambleBtnHint);
}

}
