#pragma once

#include <cstdint>
#include <future>
#include <unordered_map>
#include <vector>

#include "engine/picture/Texture.h"

namespace engine {

/// Texture pages with painted letters, which all system texts share. So neighbouring texts join into one draw call, and a changing number
/// needs no new texture. Letters are painted when they are first needed, at the window's resolution.
class GlyphPages {
public:
    struct Glyph {
        std::uint16_t page = 0;
        std::int16_t x = 0, y = 0, width = 0, height = 0;  // on the page; width 0 if there is nothing to see
        std::int16_t left = 0, top = 0;                    // from the letter's origin to the image's upper left, y downwards
        bool colored = false;                              // has its own colours, like emoji
    };

    static GlyphPages& shared();
    /// Allocates the next page on another thread, because that takes too long for a frame.
    void prepare();
    /// Returns a letter of a font at a size in pixels. With `rim` 0 this is the letter itself, otherwise its outline: the letter widened by
    /// `rim` pixels, to be drawn below it. `shift` moves it to the right by a part of a pixel.
    const Glyph& glyph(std::uint16_t font, std::uint32_t index, float pixels, float rim, float shift);
    Texture* page(std::uint16_t number) const { return m_pages[number].texture; }
    /// Returns a number that changes when the pages are full and are cleared. Letters that `glyph` returned before are then invalid.
    unsigned generation() const { return m_generation; }
    static constexpr int side = 1024;

private:
    struct Page {
        Ref<Texture> texture;
        int x = 0, y = 0, rowHeight = 0;
    };
    struct Key {
        std::uint32_t index;
        std::uint16_t font;
        std::uint8_t shift;
        float pixels, rim;
        bool operator==(const Key& o) const {
            return index == o.index && font == o.font && shift == o.shift && pixels == o.pixels && rim == o.rim;
        }
    };
    struct KeyHash {
        std::size_t operator()(const Key& key) const;
    };
    void addPage();
    void place(Glyph& glyph, int width, int height, const std::vector<std::uint8_t>& rgba);
    Glyph paint(const Key& key);

    std::unordered_map<Key, Glyph, KeyHash> m_glyphs;
    std::vector<Page> m_pages;
    std::future<std::vector<std::uint8_t>> m_next;  // empty pixels of the next page
    unsigned m_generation = 1;
};

}
