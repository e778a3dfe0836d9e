#include "server/German.h"

#include <google/protobuf/message.h>

#include <utility>

#include "DceInit.pb.h"
#include "DseGMMail.pb.h"
#include "DsePushChat.pb.h"
#include "ExMailData.pb.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/chat/Chat.h"

namespace server {

namespace {
using google::protobuf::FieldDescriptor;

const std::pair<const char*, const char*> phrases[] = {
    // Chat
    {"A good day to all of you!", "Einen guten Tag euch allen!"},
    {"Does anyone have iron to spare?", "Hat jemand Eisen übrig?"},
    {"My wall is at last where I want it.", "Meine Mauer steht endlich, wie ich sie will."},
    {"Watch out, the fields by the river are empty.", "Vorsicht, die Felder am Fluss sind leer."},
    {"Who joins me for a hunt tonight?", "Wer kommt heute Abend mit auf die Jagd?"},
    {"Thanks for the help with my college.", "Danke für die Hilfe bei meiner Akademie."},
    {"The market opens in an hour.", "Der Markt öffnet in einer Stunde."},
    {"Good day to you, ", "Sei gegrüßt, "},
    {"Good to hear from you, ", "Schön, von dir zu hören, "},
    {"Good to see you, ", "Schön, dich zu sehen, "},
    // Alliances
    {"We keep our word and our walls. New lords are welcome.", "Wir halten Wort und Mauer. Neue Herrscher sind willkommen."},
    {"A warm fire for friends, a cold gate for foes. Apply, and we answer soon.",
     "Ein warmes Feuer für Freunde, ein kaltes Tor für Feinde. Bewirb dich, wir antworten bald."},
    {"Somebody is always awake here.", "Hier ist immer jemand wach."},
    {"Traders and fishers. We share what we gather.", "Händler und Fischer. Wir teilen, was wir sammeln."},
    {"We march every evening.", "Wir ziehen jeden Abend aus."},
    {"First in the saddle, last to go home.", "Die Ersten im Sattel, die Letzten daheim."},
    {"We hunt together.", "Wir jagen zusammen."},
    {"Our leader has not been seen for a week. Whoever joins becomes an officer.",
     "Unser Anführer ist seit einer Woche verschwunden. Wer beitritt, wird Offizier."},
    {"Builders who help builders.", "Baumeister, die Baumeistern helfen."},
    {"Few, but hard to get past.", "Wenige, aber an uns kommt keiner vorbei."},
    {"Small today. Grow with us.", "Heute klein. Wachse mit uns."},
    {"Westmere's oldest alliance. Newcomers from the east are welcome.", "Westmeres älteste Allianz. Neue aus dem Osten sind willkommen."},
    {"We bring everybody home. Apply, and we answer soon.", "Wir bringen jeden heim. Bewirb dich, wir antworten bald."},
    {"We bend, but we do not break.", "Wir biegen uns, aber wir brechen nicht."},
    {"Patient hunters.", "Geduldige Jäger."},
    {"Listen, and you will hear us.", "Lausche, dann hörst du uns."},
    {"Has anybody heard from our leader?", "Hat jemand von unserem Anführer gehört?"},
    {"Not for a week. Two lords are waiting for an answer at our gate.",
     "Seit einer Woche nicht. Zwei Herrscher warten vor unserem Tor auf Antwort."},
    {"Then somebody else must carry the banner.", "Dann muss ein anderer das Banner tragen."},
    // Letters
    {"Greetings, neighbour! If you ever need help with your walls, write to me.",
     "Sei gegrüßt, Nachbar! Wenn du einmal Hilfe mit deinen Mauern brauchst, schreib mir."},
    {"I offer ", "Ich biete "},
    {" wood for your iron.", " Holz für dein Eisen."},
    {"Too little, my friend.", "Zu wenig, mein Freund."},
    {"Agreed. The carts leave at dawn.", "Abgemacht. Die Wagen fahren im Morgengrauen."},
    {"To all members: we march at sunset. Keep your troops at home until then.",
     "An alle Mitglieder: Wir ziehen bei Sonnenuntergang aus. Lasst eure Truppen bis dahin daheim."},
    {"Well met! May your granaries stay full.", "Sei gegrüßt! Mögen deine Speicher voll bleiben."},
    {"Gladly. My gates are open to you.", "Gern. Meine Tore stehen dir offen."},
    {"I will think it over and send word.", "Ich überlege es mir und lasse von mir hören."},
    {"Ha! You write better than you fight.", "Ha! Du schreibst besser, als du kämpfst."},
    {"Your carts have arrived. Thank you, they come at the right time!", "Deine Wagen sind da. Danke, sie kommen zur rechten Zeit!"},
    {"Your gift has arrived, my liege. Thank you!", "Dein Geschenk ist da, Majestät. Danke!"},
    {"Tonight's repairs", "Arbeiten heute Nacht"},
    {"The realm rests for an hour at midnight while our masons mend the roads. Thank you for your patience.",
     "Um Mitternacht ruht das Reich eine Stunde, während unsere Maurer die Straßen flicken. Danke für deine Geduld."},
    // Support
    {"Thank you for writing. We have looked into it, and all is well with your city.",
     "Danke, dass du schreibst. Wir haben nachgesehen: Mit deiner Stadt ist alles in Ordnung."},
    {"What did you like best in your first hour?", "Was hat dir in der ersten Stunde am besten gefallen?"},
    {"The builders.", "Die Bauarbeiter."},
    {"Was there a moment at which you did not know what to do next?",
     "Gab es einen Moment, in dem du nicht wusstest, was als Nächstes zu tun ist?"},
};

/// Runs `change` if the message is of this type.
template <class Part, class Change>
void on(google::protobuf::Message& message, const Change& change) {
    if (auto* part = dynamic_cast<Part*>(&message)) change(*part);
}

/// Sets the language of an alliance to German if it has none. Only neighbours' alliances have none. The value 0 means English, so use
/// `has_language` to check.
template <class Alliance>
void nameLanguage(Alliance& alliance) {
    if (!alliance.has_language()) alliance.set_language(germanMark);
}

void translate(std::string& text) { text = inGerman(std::move(text)); }

/// Translates the texts of one message, as a step of `putIntoGerman`.
void translateTexts(google::protobuf::Message& message, Realm& realm) {
    const auto isPlayer = [&realm](const std::string& uid) { return realm.players.count(uid) > 0; };
    on<ExChatInfo>(message, [&](ExChatInfo& line) {
        if (!isPlayer(line.user().userid())) translate(*line.mutable_content());
    });
    on<ExMail4ChatData>(message, [&](ExMail4ChatData& line) {
        // The sample conversations contain lines of the player that he has not typed. They are older than the realm.
        const auto& alliances = realm.of<kept::Alliances>().all();
        const bool isSample = !alliances.empty() && line.time() < alliances[0].createtime();
        if (isSample || !isPlayer(line.userid())) translate(*line.mutable_chat()->mutable_content());
    });
    on<ExMail>(message, [](ExMail& mail) {
        if (mail.has_title()) translate(*mail.mutable_title());
        if (mail.has_msg()) translate(*mail.mutable_msg());
    });
    on<ExAlnComment>(message, [&](ExAlnComment& comment) {
        if (!isPlayer(comment.userid())) translate(*comment.mutable_content());
    });
    on<ExAlliance>(message, [&](ExAlliance& record) {
        const kept::Alliance* alliance = alliances::find(realm, record.id());
        if (alliance && !alliance->isintrotyped() && record.base().has_intro()) translate(*record.mutable_base()->mutable_intro());
    });
    on<GMMailOne>(message, [](GMMailOne& line) {
        if (line.from() == GameMaster) translate(*line.mutable_content());
    });
}
}

bool speaksGerman(Session& session) { return session.of<DceInit>().language() == germanMark; }

std::string inGerman(std::string text) {
    for (const auto& [english, german] : phrases)
        if (const std::size_t at = text.find(english); at != std::string::npos)
            text.replace(at, std::char_traits<char>::length(english), german);
    return text;
}

void putIntoGerman(google::protobuf::Message& message, Realm& realm) {
    translateTexts(message, realm);
    on<ExAllianceBase>(message, nameLanguage<ExAllianceBase>);
    on<ExAllianceLite>(message, nameLanguage<ExAllianceLite>);
    const auto* reflection = message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    reflection->ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        if (field->type() != field->TYPE_MESSAGE) continue;
        if (!field->is_repeated()) {
            putIntoGerman(*reflection->MutableMessage(&message, field), realm);
            continue;
        }
        for (int i = 0; i < reflection->FieldSize(message, field); ++i)
            putIntoGerman(*reflection->MutableRepeatedMessage(&message, field, i), realm);
    }
}

}
