#pragma once

#include "Classes/engine.h"

namespace game {

/// Where the lottery's cycle stands.
struct LotteryActInfo {
    using Texts = std::vector<std::string>;
    enum Type { NormalBoard = 1, BoardCycle = 2 };

    int superMode = 0, type = NormalBoard, times1 = 0, times2 = 0;
    /// By position: name, count, step, and "1" once it has been shown.
    std::map<int, Texts> drawn;
    /// By index: name and count.
    std::map<int, Texts> rewardInfo;
    Texts drawnNames;
};

/// The daily lottery: its boards, prices and cycle, and the names and pictures of what can be won.
class LotteryController : public Object {
public:
    using Texts = LotteryActInfo::Texts;
    static constexpr int treasureBox = 100, firstMultiplier = 200, lastMultiplier = 205;
    static LotteryController* shared();
    static void purge();

    void parseLotteryData(const Dictionary* lottery);
    void parseLotteryData2(const Dictionary* config);
    void lotteryActCmdBack(Object* answer);
    void lotteryAct2CmdBack(Object* answer);

    float getRate() const { return m_rate; }
    float getRate2() const { return m_rate2; }
    int getOpenFlag() const { return m_openFlag; }
    void setOpenFlag(int flag) { m_openFlag = flag; }
    int getOpenFlag2() const { return m_openFlag2; }
    void setOpenFlag2(int flag) { m_openFlag2 = flag; }
    int getOpenFlag2_ko() const { return m_openFlag2Ko; }
    void setOpenFlag2_ko(int flag) { m_openFlag2Ko = flag; }
    /// Of the last draw, in milliseconds.
    double getUpdateTime() const { return m_updateTime; }
    void setUpdateTime(double time) { m_updateTime = time; }
    bool getSendCMD() const { return m_sending; }
    void setSendCMD(bool sending) { m_sending = sending; }

    /// Nothing has been drawn today.
    bool isFirstTime() const;
    int getLotteryCost1() const { return cycle.superMode != 1 && isFirstTime() ? 0 : m_normalCost; }
    int getLotteryCost2() const;
    const Texts& getLotteryReward() const { return normalBoard; }
    void getReward2Map(int position, Texts& out) const;
    void setReward2Map(int position, const Texts& reward);
    void getRewardInfo(int index, Texts& out) const;
    void setRewardInfo(int index, const Texts& reward) { cycle.rewardInfo[index] = reward; }
    /// Marks the first such reward that has not been shown, and appends its position and its step from 1.
    bool getStep(const std::string& name, const std::string& count, std::vector<int>& out);
    int getStepByPos(int position) const;
    bool isMultiReward(const std::string& name) const;

    // In LotteryControllerLooks.cpp
    /// Appends title and description.
    void getItemDes(int key, Texts& out, bool fromInfo) const;
    static std::string getLotteryName(int type, int amount);
    static std::string getIcon(const std::string& id);
    static std::string getLotteryIcon(int type);
    static Node* getLabelBMfont(int type);
    /// Writes on the icon of supplies how much they hold.
    static void addCountInfo(Node* icon, const std::string& id);

    LotteryActInfo cycle;
    Texts normalBoard, superBoard;
    int secondCost = 0;

private:
    void takeRewardInfo(const std::string& entries);
    void takeDrawn(const std::string& entries);

    float m_rate = 0.01f, m_rate2 = 20;
    int m_openFlag = 0, m_openFlag2 = 0, m_openFlag2Ko = 0, m_normalCost = 0;
    double m_updateTime = 0;
    bool m_sending = false;
    std::vector<int> m_boardCosts;
};

}
