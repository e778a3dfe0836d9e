/*
 * Synthesises sounds from sine overtones and smoothed noise and encodes them as Ogg Vorbis.
 * writeSound hands each line of a section to playLine, which splits it into notes, and addNote
 * adds these to one mono wave that grows as needed. The wave then gets its echoes, is folded into
 * a loop if the heading has `beats`, and is scaled by its loudest sample before writeVorbis
 * encodes it. Scaling has to follow the echoes and the folding, because both change the peak.
 */
#include "tools/art/Sound.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <random>
#include <stdexcept>
#include <vector>

namespace art {
namespace {

constexpr int rate = 44100;
using Wave = std::vector<float>;

/// Sound of an instrument: its overtones with their loudness, and how fast it starts and fades.
struct Voice {
    // Each pair holds a multiple of the note's pitch and its strength. In "strings", 1.005 lies so
    // close to 1 that the two tones beat slowly against each other.
    std::vector<std::pair<double, double>> overtones;
    // `attack` is the rise time in seconds and must not be 0, because addNote divides by it.
    // `fade` is a rate per second: with 4, the fundamental falls to e^-2, about 14%, in half a
    // second.
    double attack, fade;
    double noise;  // amount of noise in the sound, such as breath or a knock
};

const Voice& voice(const std::string& name) {
    static const std::map<std::string, Voice> voices = {
        {"bell", {{{1, 1}, {2.76, 0.5}, {5.4, 0.25}, {8.9, 0.12}}, 0.002, 4, 0}},
        {"lute", {{{1, 1}, {2, 0.55}, {3, 0.32}, {4, 0.18}, {5, 0.1}, {6, 0.06}}, 0.003, 3.2, 0.02}},
        {"harp", {{{1, 1}, {2, 0.3}, {3, 0.12}}, 0.004, 2.2, 0}},
        {"flute", {{{1, 1}, {2, 0.18}, {3, 0.08}}, 0.06, 0.4, 0.03}},
        {"horn", {{{1, 1}, {2, 0.7}, {3, 0.5}, {4, 0.3}, {5, 0.2}}, 0.05, 0.8, 0.01}},
        {"strings", {{{1, 1}, {2, 0.4}, {3, 0.3}, {4, 0.15}, {1.005, 0.7}}, 0.25, 0.15, 0}},
        {"wood", {{{1, 1}, {2.6, 0.5}, {4.1, 0.2}}, 0.001, 28, 0.5}},
        {"drum", {{{1, 1}, {1.6, 0.4}}, 0.002, 9, 0.2}},
        {"metal", {{{1, 0.7}, {1.51, 0.6}, {2.33, 0.5}, {3.7, 0.4}, {5.9, 0.3}}, 0.001, 8, 0.2}},
        {"coin", {{{1, 0.6}, {2.42, 0.8}, {3.9, 0.4}}, 0.001, 12, 0.05}},
        {"wind", {{}, 0.15, 1.5, 1}},
        {"rustle", {{}, 0.01, 10, 1}}};
    const auto found = voices.find(name);
    if (found == voices.end()) throw std::runtime_error("no voice: " + name);
    return found->second;
}

void addNote(Wave& wave, const Voice& voice, double start, double length, double pitch, double slide, double loudness) {
    const auto first = static_cast<std::size_t>(start * rate);
    // The extra quarter of a second is the note's release, which overlaps whatever follows it.
    const auto count = static_cast<std::size_t>((length + 0.25) * rate);
    if (wave.size() < first + count) wave.resize(first + count);
    std::minstd_rand random(static_cast<unsigned>(pitch * 10) + 1);
    double phase = 0, breath = 0;
    const double smooth = std::clamp(pitch / 6000, 0.02, 0.9);
    for (std::size_t i = 0; i < count; ++i) {
        const double t = static_cast<double>(i) / rate;
        // The phase is summed up sample by sample, so that a sliding pitch causes no jumps.
        // `slide` is in semitones and is reached at the end of `length`: 12 ends an octave higher.
        phase += 2 * M_PI * pitch * std::pow(2.0, slide * std::min(t / length, 1.0) / 12) / rate;
        double tone = 0;
        // Overtones from 19845 Hz upwards are left out, since beyond half the sample rate they
        // would fold back as false tones. The test uses the pitch before any slide.
        for (const auto& [multiple, strength] : voice.overtones)
            if (pitch * multiple < rate * 0.45)
                tone += std::sin(phase * multiple) * strength * std::exp(-t * voice.fade * (0.6 + 0.4 * multiple));
        // Maps the random number to the range from -1 to 1 and moves `breath` only part of the way
        // towards it. Low notes thus get duller noise: `smooth` is about 0.07 at 440 Hz.
        breath += (static_cast<double>(random()) / 1073741823.5 - 1 - breath) * smooth;
        tone += breath * voice.noise * 2.5 * std::exp(-t * voice.fade * 1.5);
        const double rise = std::min(1.0, t / voice.attack), end = std::clamp((length + 0.25 - t) / 0.25, 0.0, 1.0);
        wave[first + i] += static_cast<float>(tone * rise * end * loudness * 0.25);
    }
}

/// Returns the frequency of a note in hertz: 440 for "A4". `name` may also be the frequency itself.
double pitchOf(const std::string& name) {
    if (std::isdigit(static_cast<unsigned char>(name[0]))) return std::stod(name);
    static const int steps[] = {9, 11, 0, 2, 4, 5, 7};  // semitones from C up to each of the notes A to G
    // The letter indexes the table directly, so it must be a capital from A to G.
    int step = steps[name[0] - 'A'];
    std::size_t at = 1;
    if (name[at] == '#') ++step, ++at;
    if (name[at] == 'b') --step, ++at;
    // Octave numbers change at C, but the reference of 440 Hz is the A nine semitones above it.
    // "Bb3" has step 10, which gives 440 * 2^(-1 + 1/12), about 233 Hz.
    return 440 * std::pow(2.0, (std::stoi(name.substr(at)) - 4) + (step - 9) / 12.0);
}

/// Adds the notes of a line to the sound. The line has the form `VOICE NOTE NOTE … beat=0.5 at=0 loud=1 slide=0`. "-" is a rest, `times=4`
/// repeats the line, "E4:2" lasts twice as long, and "C4+E4" are played together.
void playLine(Wave& wave, const Line& line, double beat) {
    const Voice& sound = voice(line.word(0));
    double at = line.number("at", 0) * beat;
    const double step = line.number("beat", 1) * beat;
    const std::size_t notes = line.wordCount() - 1, times = static_cast<std::size_t>(line.number("times", 1));
    for (std::size_t i = 0; i < notes * times; ++i) {
        std::string note = line.word(1 + i % notes);
        double length = step;
        const auto colon = note.find(':');
        // The factor applies to a whole chord, so it is removed before the chord is split: in
        // "C4+E4:2", both notes last two steps.
        if (colon != std::string::npos) {
            length = step * std::stod(note.substr(colon + 1));
            note.erase(colon);
        }
        // A rest skips this loop but still moves `at` forward below.
        for (std::size_t from = 0; note != "-" && from < note.size();) {
            const auto plus = std::min(note.find('+', from), note.size());
            addNote(wave, sound, at, length, pitchOf(note.substr(from, plus - from)), line.number("slide", 0), line.number("loud", 1));
            from = plus + 1;
        }
        at += length;
    }
}

/// Cuts looping music to `length`. The end that is cut off is mixed into the beginning, so that the last notes fade out there.
void closeLoop(Wave& wave, std::size_t length) {
    // A wave shorter than `length` skips the loop, and the resize pads it with silence.
    for (std::size_t i = length; i < wave.size(); ++i) wave[i - length] += wave[i];
    wave.resize(length);
}

// Adds four echoes one after another. Each loop runs forwards and reads samples it has already
// changed, so an echo repeats and weakens: a share of 0.35 returns as 0.12, then 0.04. The wave
// keeps its length, so echoes beyond its end are lost.
void addRoom(Wave& wave, double amount) {
    if (amount <= 0) return;
    for (const auto& [delay, share] : {std::pair{0.031, 0.35}, {0.047, 0.28}, {0.071, 0.22}, {0.113, 0.16}}) {
        const auto step = static_cast<std::size_t>(delay * rate);
        for (std::size_t i = step; i < wave.size(); ++i) wave[i] += wave[i - step] * static_cast<float>(share * amount);
    }
}

void writeVorbis(const Wave& wave, const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    const auto writePage = [&file](const ogg_page& page) {
        file.write(reinterpret_cast<const char*>(page.header), page.header_len);
        file.write(reinterpret_cast<const char*>(page.body), page.body_len);
    };
    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, rate, 0.3f);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    ogg_packet header, comments, books;
    vorbis_analysis_headerout(&state, &comment, &header, &comments, &books);
    // The three header packets come first, and the flush below ends their page, because Ogg Vorbis
    // requires audio to begin on a fresh page.
    for (ogg_packet* packet : {&header, &comments, &books}) ogg_stream_packetin(&stream, packet);
    ogg_page page;
    while (ogg_stream_flush(&stream, &page)) writePage(page);

    constexpr std::size_t portion = 4096;
    for (std::size_t at = 0;; at += portion) {
        // A count of 0 tells the encoder that the sound has ended. The loop still drains the last
        // blocks before it stops.
        const std::size_t count = at < wave.size() ? std::min(portion, wave.size() - at) : 0;
        if (count) std::copy_n(wave.begin() + static_cast<std::ptrdiff_t>(at), count, vorbis_analysis_buffer(&state, portion)[0]);
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page)) writePage(page);
            }
        }
        if (!count) break;
    }
    while (ogg_stream_flush(&stream, &page)) writePage(page);
    // The info is cleared last because the encoder state refers to it.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
}

}

void writeSound(const Section& section, const Recipes&, const std::string& folder) {
    const Line& heading = section.heading;
    const double beat = 60 / heading.number("tempo", 60);
    Wave wave;
    for (const auto& entry : section.entries) playLine(wave, entry.line, beat);
    addRoom(wave, heading.number("room", 0));
    // With `tempo=120`, a beat lasts 0.5 seconds, so `beats=16` gives 352800 samples.
    if (heading.has("beats")) closeLoop(wave, static_cast<std::size_t>(heading.number("beats", 0) * beat * rate));
    // Starting above 0 keeps a silent wave from causing a division by zero.
    float peak = 0.001f;
    for (const float value : wave) peak = std::max(peak, std::abs(value));
    for (float& value : wave) value *= static_cast<float>(heading.number("loud", 0.7)) / peak;
    writeVorbis(wave, folder + "/sounds/" + (heading.word(0) == "music" ? "background/" : "effects/") + heading.word(1) + ".ogg");
}

}
