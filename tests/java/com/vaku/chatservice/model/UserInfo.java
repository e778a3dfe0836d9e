package com.vaku.chatservice.model;

public class UserInfo {
    public String uid, userName, headPic, allianceId, asn;
    public int allianceRank = -1, headPicVer, mGmod, lastUpdateTime, vipLevel = -1, vipEndTime, serverId, crossFightSrcServerId;
}
