/*
 * Chooses the title of a system notice by its subtype and fills placeholders in texts.
 */
#include "Classes/model/mail/notices.h"

#include "Classes/Ext/LocalController.h"

namespace game {

std::string notices::titleOf(const Dictionary* notice) {
    const std::string id = notice->stringForKey("titleId"), ownTitle = notice->stringForKey("gmtitle");
    switch (notice->intForKey("subtype")) {
        case ForPurchase: return lang(id, lang(notice->stringForKey("titleName")));
        // A title written by the game master takes precedence over the text id.
        case FromGameMaster: return ownTitle.empty() ? lang(id) : ownTitle;
        case WithArguments: return filledText(id, notice->arrayForKey("titleargs"));
        default: return lang(id);
    }
}

std::string notices::filledText(const std::string& id, const Array* arguments) {
    // The texts with lower ids are error messages. So a lower number stands for itself.
    constexpr int lowestTextId = 10000;
    if (!arguments || !arguments->count()) return lang(id);
    // For example, "500" stays "500", while "20000" becomes the text with that id, or stays
    // "20000" if the lookup gives nothing.
    const std::string first = arguments->stringAt(0), named = text::toInt(first) < lowestTextId ? "" : lang(first);
    return lang(id, named.empty() ? first : named, arguments->stringAt(1));
}

}
