package com.vaku.chatservice.model;

public class MsgItem {
    public boolean isNewMsg, isSelfMsg;
    public int channelType, sequenceId, lastUpdateTime, post, gmod, headPicVer, createTime, sendLocalTime;
    public String vip, uid, name, asn, attachmentId, msg, translateMsg, headPic, originalLang;
}
