#pragma once

namespace game {

/// The ranks of members. Players outside the alliance have rank 0.
enum AllianceRank { RANK_RECRUIT = 1, RANK_VETERAN = 3, RANK_OFFICER = 4, RANK_LEADER = 5 };

/// Rights that a rank can have. `rightNames` in AllianceManager.cpp and `rightTexts` in AllianceRankAttrView.cpp have the same order.
enum RankType {
    RIGHT_RANK_NAME,
    RIGHT_FLAG,
    RIGHT_TAG,
    RIGHT_NAME,
    RIGHT_DISSOLVE,
    RIGHT_TRANSFER,
    RIGHT_KICK,
    RIGHT_SLOGAN,
    RIGHT_RECRUITMENT,
    RIGHT_INVITE,
    RIGHT_ANNOUNCEMENT,
    RIGHT_LANGUAGE,
    RIGHT_SHOP,
    RIGHT_SCIENCE,
    RIGHT_ACTIVITY,
    RIGHT_COMMENT,
    RIGHT_RANK_DOWN,
    RIGHT_RANK_UP,
    RIGHT_QUIT,
    RIGHT_RANK_DETAILS,
    RIGHT_HELP,
    RIGHT_TRADE,
    RIGHT_MEMBER,
    RIGHT_MAIL_ALL,
    RIGHT_COUNT
};

}
