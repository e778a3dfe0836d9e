/*
 * Reads a row into an attribute and derives flags from its text lists, so that users need not
 * search the texts.
 */
#include "Classes/model/lord/AttributeInfo.h"

namespace game {

AttributeInfo::AttributeInfo(Dictionary* row) {
    // A row without an id leaves all defaults in place.
    if (!row->has("id")) return;
    id = row->intForKey("id");
    dialog = row->stringForKey("dialog");
    area = row->intForKey("area");
    type = row->intForKey("type");
    effect = row->stringForKey("effect");
    show = row->intForKey("show");
    name = row->stringForKey("name");
    icon = row->stringForKey("icon");
    description = row->stringForKey("description");
    where = row->stringForKey("where");
    inMail = where.find("mail") != std::string::npos;
    mailOrder = row->intForKey("mail_order");
    const std::string sides = row->stringForKey("attack_defend");
    // Both flags can be set: "attack|defend" contains both words.
    attack = sides.find("attack") != std::string::npos;
    defend = sides.find("defend") != std::string::npos;
}

}
