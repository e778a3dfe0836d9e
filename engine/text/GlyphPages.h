#pragma once

#include <cstdint>
#include <future>
#include <unordered_map>
#include <vector>

#include "engine/picture/Texture.h"

namespace engine {

/// Letters painted at the window's pixels, each once for its font, size and rim, on pages that all texts share: so
/// neighbouring texts join into one draw call, and a changing number costs no new picture.
class GlyphPages {
public:
    struct Glyph {
        std::uint16_t page = 0;
        std::int16_t x = 0, y = 0, width = 0, height = 0;  // on the page; no width: nothing to see
        std::int16_t left = 0, top = 0;                    // from the letter's origin to the picture's upper left, y downwards
        bool colored = false;                              // has colours of its own, as emoji do
    };

    static GlyphPages& shared();
    /// A worker makes room for the next page, which takes longer than a frame may.
    void prepare();
    /// Of a font so many pixels high. `rim` 0 paints the letter, else its widened shape, which lies under it. `shift` is a
    /// share of a pixel to the right.
    const Glyph& glyph(std::uint16_t font, std::uint32_t index, float pixels, float rim, float shift);
    Texture* page(std::uint16_t number) const { return m_pages[number].texture; }
    /// Changes when the pages were full and begun anew: places found earlier are void.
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
    std::future<std::vector<std::uint8_t>> m_next;  // its empty pixels
    unsigned m_generation = 1;
};

}
