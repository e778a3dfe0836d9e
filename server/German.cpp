/*
 * Translates known English phrases in protobuf messages into German, in place and from a fixed
 * table. `putIntoGerman` walks a message and its submessages: at each one it translates the texts
 * of that message's type, fills in a missing alliance language and then goes one level down.
 * `translateTexts` decides by author, time or flag which texts may change, and asks the realm who
 * is a player. The replacement itself is `inGerman`, which works on a plain string. The walk does
 * not check the client's language; `speaksGerman` answers that separately.
 */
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
    {"The market opens in an hour.", "Der Markt öffnet in einer Stunde."},
    {"Is anybody still without an alliance?", "Ist noch jemand ohne Allianz?"},
    {"My archers hit everything but the target.", "Meine Bogenschützen treffen alles, nur nicht das Ziel."},
    {"Whoever raided me last night: you forgot the stone.", "An den Plünderer von letzter Nacht: Du hast den Stein vergessen."},
    {"The wishing well has been good to me today.", "Der Wunschbrunnen meint es heute gut mit mir."},
    {"Is it quiet around the throne?", "Ist es ruhig um den Thron?"},
    {"Watch out, the fields by the river are empty.", "Vorsicht, die Felder am Fluss sind leer."},
    {"Build your castle first, the rest will follow.", "Baut zuerst die Burg aus, der Rest ergibt sich."},
    {"My cooks ask for more farms, my soldiers for more cooks.", "Meine Köche wollen mehr Höfe, meine Soldaten mehr Köche."},
    {"Has anyone ever beaten an ogre chief alone?", "Hat schon jemand allein einen Ogerhäuptling besiegt?"},
    {"Long live the king, whoever it is today!", "Es lebe der König, wer immer es heute ist!"},
    {"My wall is at last where I want it.", "Meine Mauer steht endlich, wie ich sie will."},
    {"Who lost a cart of wood on the north road?", "Wer hat auf der Nordstraße einen Wagen Holz verloren?"},
    {"Back from the hunt, tired and muddy.", "Zurück von der Jagd, müde und voller Schlamm."},
    {"Does anyone have iron to spare?", "Hat jemand Eisen übrig?"},
    {"Peace to my neighbours, and to all others a good wall.", "Meinen Nachbarn Frieden und allen anderen eine gute Mauer."},
    {"I have moved my city. The view is much better here.", "Ich bin umgezogen. Hier ist die Aussicht viel schöner."},
    {"Keep some beds free in the infirmary before you march.", "Haltet Betten im Lazarett frei, bevor ihr auszieht."},
    {"My scouts came home without their horses.", "Meine Späher kamen ohne ihre Pferde heim."},
    {"I trade wood for good advice.", "Tausche Holz gegen guten Rat."},
    {"It smells of smoke. Whose city is burning?", "Es riecht nach Rauch. Wessen Stadt brennt?"},
    {"A good day to all of you!", "Einen guten Tag euch allen!"},
    {"My lumberjacks sing all day, and not well.", "Meine Holzfäller singen den ganzen Tag, und nicht schön."},
    {"Who joins me for a hunt tonight?", "Wer kommt heute Abend mit auf die Jagd?"},
    {"My gates are open to everyone who needs shelter.", "Meine Tore stehen jedem offen, der Schutz braucht."},
    {"Somebody is scouting me. I hope it is one of you.", "Jemand späht mich aus. Hoffentlich ist es einer von euch."},
    {"Thanks for the help with my college.", "Danke für die Hilfe bei meiner Akademie."},
    {"I can send food to whoever runs short.", "Wem die Nahrung ausgeht, dem schicke ich welche."},
    {"Well fought, everyone!", "Gut gekämpft, ihr alle!"},
    {"If you are attacked, write here first.", "Wer angegriffen wird, schreibt zuerst hier."},
    {"My horses need a rest. I will ride again tomorrow.", "Meine Pferde brauchen Ruhe. Morgen reite ich wieder."},
    {"Save your speed-ups for the castle.", "Spart eure Zeitgewinne für die Burg auf."},
    {"I owe you all a barrel of cider.", "Ich schulde euch allen ein Fass Apfelwein."},
    {"Has anyone counted our enemies lately?", "Hat in letzter Zeit jemand unsere Feinde gezählt?"},
    {"My research is done at last.", "Meine Forschung ist endlich fertig."},
    {"The infirmary is full, so I stay at home today.", "Das Lazarett ist voll, also bleibe ich heute daheim."},
    {"We grow stronger every day.", "Wir werden jeden Tag stärker."},
    {"Who has soldiers to spare for a rally?", "Wer hat Soldaten für einen Großangriff übrig?"},
    {"There is always a light in my embassy for you.", "In meiner Botschaft brennt immer ein Licht für euch."},
    {"My builders are faster now that you help them.", "Meine Bauleute sind schneller, seit ihr ihnen helft."},
    {"I found a rich field, but the way is long.", "Ich habe ein reiches Feld gefunden, aber der Weg ist weit."},
    {"Keep your troops at home tonight. It is too quiet.", "Lasst eure Truppen heute Nacht daheim. Es ist zu ruhig."},
    {"My watchtower saw riders, but they turned back.", "Mein Wachturm hat Reiter gesehen, aber sie sind umgekehrt."},
    {"It is good to have friends behind the next hill.", "Gut, hinter dem nächsten Hügel Freunde zu haben."},
    {"Next time we bring more archers.", "Nächstes Mal nehmen wir mehr Bogenschützen mit."},
    {"Good hunting, friends!", "Gute Jagd, Freunde!"},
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
    {"The builders.", "Die Bauleute."},
    {"Was there a moment at which you did not know what to do next?",
     "Gab es einen Moment, in dem du nicht wusstest, was als Nächstes zu tun ist?"},
};

/// Runs `change` if the message is of this type.
template <class Part, class Change>
void on(google::protobuf::Message& message, const Change& change) {
    // The cast gives null for a message of another type, and `change` is then skipped. Only
    // generated classes can match: a message built at run time from a descriptor would fit none of
    // them.
    if (auto* part = dynamic_cast<Part*>(&message)) change(*part);
}

/// Sets the language of an alliance to German if it has none. Only neighbours' alliances have none. The value 0 means English, so use
/// `has_language` to check.
template <class Alliance>
void nameLanguage(Alliance& alliance) {
    // Afterwards the field is set, so a second pass over the same message changes nothing here.
    if (!alliance.has_language()) alliance.set_language(germanMark);
}

void translate(std::string& text) { text = inGerman(std::move(text)); }

/// Translates the texts of one message, as a step of `putIntoGerman`.
void translateTexts(google::protobuf::Message& message, Realm& realm) {
    // An id that the realm does not list among its players counts as no player. This covers the
    // neighbours, whose texts are to be translated.
    const auto isPlayer = [&realm](const std::string& uid) { return realm.players.count(uid) > 0; };
    on<ExChatInfo>(message, [&](ExChatInfo& line) {
        // A player's line stays as it is even if it happens to equal a phrase in the table.
        if (!isPlayer(line.user().userid())) translate(*line.mutable_content());
    });
    on<ExMail4ChatData>(message, [&](ExMail4ChatData& line) {
        // The sample conversations contain lines of the player that he has not typed. They are older than the realm.
        const auto& alliances = realm.of<kept::Alliances>().all();
        // The first alliance's creation time marks the start of the realm. If it is 1000, a line
        // from 999 is a sample and one from 1000 is not. Without alliances, no line counts as a
        // sample; this check must come first, as `alliances[0]` would not exist.
        const bool isSample = !alliances.empty() && line.time() < alliances[0].createtime();
        // The text lies one level down, in `chat`, but its author and time are here. The decision
        // therefore has to be made at this level of the walk.
        if (isSample || !isPlayer(line.userid())) translate(*line.mutable_chat()->mutable_content());
    });
    on<ExMail>(message, [](ExMail& mail) {
        // `mutable_title` would create a missing title, and the mail would then carry an empty
        // one. The same holds for the message below.
        if (mail.has_title()) translate(*mail.mutable_title());
        if (mail.has_msg()) translate(*mail.mutable_msg());
    });
    on<ExAlnComment>(message, [&](ExAlnComment& comment) {
        if (!isPlayer(comment.userid())) translate(*comment.mutable_content());
    });
    on<ExAlliance>(message, [&](ExAlliance& record) {
        // The look-up needs the id of this record, while the intro is in the nested base. So the
        // intro is handled here and not when the walk reaches the base.
        const kept::Alliance* alliance = alliances::find(realm, record.id());
        // The flag comes from the realm's own alliance, not from the message. An alliance that the
        // realm does not know gives null and keeps its intro, since there is no flag to ask.
        if (alliance && !alliance->isintrotyped() && record.base().has_intro()) translate(*record.mutable_base()->mutable_intro());
    });
    on<GMMailOne>(message, [](GMMailOne& line) {
        // The sender is a mark here and not a user id, so the realm's players are not consulted.
        // Lines from other senders keep their text.
        if (line.from() == GameMaster) translate(*line.mutable_content());
    });
}
}

bool speaksGerman(Session& session) { return session.of<DceInit>().language() == germanMark; }

std::string inGerman(std::string text) {
    // Each phrase is replaced once at most, where it first occurs. Later phrases are searched for
    // in the text as changed so far, so several can apply to one text, such as a greeting and the
    // sentence after it. The length to cut out is that of the English phrase: for "We hunt
    // together.", 17 characters make way for 19.
    for (const auto& [english, german] : phrases)
        if (const std::size_t at = text.find(english); at != std::string::npos)
            text.replace(at, std::char_traits<char>::length(english), german);
    return text;
}

// Calls itself for each submessage, so one call on the outermost message is enough. The message
// itself is changed: if its English text is still needed, pass a copy.
void putIntoGerman(google::protobuf::Message& message, Realm& realm) {
    translateTexts(message, realm);
    on<ExAllianceBase>(message, nameLanguage<ExAllianceBase>);
    on<ExAllianceLite>(message, nameLanguage<ExAllianceLite>);
    const auto* reflection = message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // Lists only single fields that are set and repeated ones that have elements. The walk
    // therefore adds no submessages, whereas `MutableMessage` on an unset field would create an
    // empty one that then counts as present.
    reflection->ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        // Strings need no visit of their own: `translateTexts` has dealt with those of the types
        // it knows, and the strings of other types stay as they are.
        if (field->type() != field->TYPE_MESSAGE) continue;
        // Reflection has separate calls for single and repeated fields. `MutableMessage` on a
        // repeated field is a fatal error.
        if (!field->is_repeated()) {
            putIntoGerman(*reflection->MutableMessage(&message, field), realm);
            continue;
        }
        for (int i = 0; i < reflection->FieldSize(message, field); ++i)
            putIntoGerman(*reflection->MutableRepeatedMessage(&message, field, i), realm);
    }
}

}
