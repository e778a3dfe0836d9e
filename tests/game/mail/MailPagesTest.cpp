/*
 * Checks how MailPages chooses the next page to request and whether there are more, with neither
 * server nor screen. Tests report the pages with came in the order of their arrival, then ask for
 * the result.
 */
#include "Classes/controller/mail/MailPages.h"

namespace game {
namespace {

struct Step {
    int page, brought, here, elsewhere = 0;
};

TEST(MailPages, TheNextPageSkipsNoMail) {
    // Fields of a step are the page, the mails it brought, the mails listed afterwards and those
    // listed on another tab. If page 1 brings ten mails but the list grows from 10 to 19, a mail
    // was skipped, so page 1 is requested again.
    const struct {
        const char* what;
        std::vector<Step> pages;
        int here, next;
    } cases[] = {
        {"no page has arrived", {}, 0, 0},
        {"full pages", {{0, 10, 10}, {1, 10, 20}}, 20, 2},
        {"a short page", {{0, 10, 10}, {1, 5, 15}}, 15, 2},
        {"ten new mails", {{0, 10, 10}}, 20, 2},
        {"one new mail", {{0, 10, 10}}, 11, 1},
        {"one new mail, after the page that contains it", {{0, 10, 10}, {1, 10, 20}}, 20, 2},
        {"three deleted mails", {{0, 10, 10}, {1, 10, 20}}, 17, 1},
        {"one mail that the server left out", {{0, 9, 9}}, 9, 1},
        {"one mail that the server left out, and one more page", {{0, 9, 9}, {1, 9, 18}}, 18, 2},
        {"one mail deleted before the page arrived", {{0, 10, 10}, {1, 10, 19}}, 19, 1},
        {"one mail that the client lists on another tab", {{0, 10, 9, 1}}, 9, 1},
        {"one mail on another tab, and one more page", {{0, 10, 9, 1}, {1, 10, 19}}, 19, 2},
    };
    for (const auto& each : cases) {
        MailPages pages;
        for (const Step& step : each.pages) pages.came(step.page, step.brought, step.here, step.elsewhere);
        EXPECT_EQ(pages.next(each.here), each.next) << each.what;
    }
}

TEST(MailPages, OnlyAnEmptyPageIsTheLast) {
    MailPages pages;
    EXPECT_TRUE(pages.hasMore());
    // A page of nine mails leaves a doubt but does not end the list.
    for (const auto& [brought, hasMore, isInDoubt] : {std::tuple(10, true, false), {9, true, true}, {0, false, false}}) {
        pages.came(1, brought, 20);
        EXPECT_EQ(pages.hasMore(), hasMore) << brought;
        EXPECT_EQ(pages.isInDoubt(), isInDoubt) << brought;
    }
}

TEST(MailPages, AfterALostConnectionTheGapIsFilled) {
    MailPages pages;
    // The pages bring 10, 10 and 0 mails, so the list ends at 20.
    for (int page = 0; page < 3; ++page) pages.came(page, page < 2 ? 10 : 0, std::min(20, 10 * (page + 1)));
    pages.renewed(8, 22);
    EXPECT_FALSE(pages.hasMore());
    pages.renewed(0, 32);
    EXPECT_TRUE(pages.hasMore());
    EXPECT_EQ(pages.next(32), 1);
}

}
}
