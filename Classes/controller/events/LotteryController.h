#pragma once

#include "Classes/engine.h"

namespace game {

/// State of the lottery. Unused in the game.
struct LotteryActInfo {
    using Texts = std::vector<std::string>;
    enum Type { NormalBoard = 1, BoardCycle = 2 };

    int superMode = 0, type = NormalBoard, times1 = 0, times2 = 0;
    /// Rewards drawn in this cycle, by position on the board.
    std::map<int, Texts> drawn;
    /// Possible rewards of this cycle, by index.
    std::map<int, Texts> rewardInfo;
    Texts drawnNames;
};

/// Controller for the daily lottery. Unused in the game.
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
    /// Time of the last draw, in milliseconds.
    double getUpdateTime() const { return m_updateTime; }
    void setUpdateTime(double time) { m_updateTime = time; }
    bool getSendCMD() const { return m_sending; }
    void setSendCMD(bool sending) { m_sending = sending; }

    /// Whether the player has not drawn from the normal board today.
    bool isFirstTime() const;
    int getLotteryCost1() const { return cycle.superMode != 1 && isFirstTime() ? 0 : m_normalCost; }
    int getLotteryCost2() const;
    const Texts& getLotteryReward() const { return normalBoard; }
    void getReward2Map(int position, Texts& out) const;
    void setReward2Map(int position, const Texts& reward);
    void getRewardInfo(int index, Texts& out) const;
    void setRewardInfo(int index, const Texts& reward) { cycle.rewardInfo[index] = reward; }
    /// Finds a drawn reward that has not been shown yet, and marks it as shown.
    bool getStep(const std::string& name, const std::string& count, std::vector<int>& out);
    int getStepByPos(int position) const;
    bool isMultiReward(const std::string& name) const;

    // In LotteryControllerLooks.cpp
    /// Appends a reward's title and description to `out`.
    void getItemDes(int key, Texts& out, bool fromInfo) const;
    static std::string getLotteryName(int type, int amount);
    static std::string getIcon(const std::string& id);
    static std::string getLotteryIcon(int type);
    static Node* getLabelBMfont(int type);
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
