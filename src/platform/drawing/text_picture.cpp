#include "platform/drawing/text_picture.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

#include <list>
#include <map>

#include "platform/drawing/cairo_picture.h"
#include "platform/drawing/texture_pixels.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace platform {

namespace {

constexpr double largestPicture = 4096;              // pixels
constexpr std::size_t keptPixels = 8 * 1024 * 1024;  // of texts that nobody shows at the moment

struct Unref {
    void operator()(void* object) const { g_object_unref(object); }
};
using LayoutPointer = std::unique_ptr<PangoLayout, Unref>;

PangoFontMap* fontMap() {
    static PangoFontMap* map = pango_cairo_font_map_new();
    return map;
}

PangoContext* pangoContext() {
    static PangoContext* shared = [] {
        PangoContext* made = pango_font_map_create_context(fontMap());
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(made, options);
        cairo_font_options_destroy(options);
        pango_context_set_round_glyph_positions(made, FALSE);
        // Chinese, Japanese and Korean share characters but not their shapes; the game's own texts are Chinese.
        pango_context_set_language(made, pango_language_from_string("zh-cn"));
        return made;
    }();
    return shared;
}

bool isFontFile(const std::string& name) {
    std::string end = name.size() > 4 ? name.substr(name.size() - 4) : "";
    std::transform(end.begin(), end.end(), end.begin(), [](unsigned char c) { return std::tolower(c); });
    return end == ".ttf" || end == ".otf" || end == ".ttc";
}

// Adds the file to the fonts of this program and answers what asks for it: family, weight and slant. The font library
// reads from the disk only, so a font from a packed archive is written to the temporary folder first.
std::string nameOfFile(const std::string& name) {
    static std::map<std::string, std::string> names;
    auto [entry, isNew] = names.try_emplace(name, "sans");
    if (!isNew) return entry->second;
    auto bytes = files::read(name, Folder::resource);
    if (!bytes) {
        logOnce("No font " + name);
        return entry->second;
    }
    auto path = files::fullPath(name, Folder::resource);
    FcChar8* file = nullptr;
    if (path && FcConfigAppFontAddFile(nullptr, reinterpret_cast<const FcChar8*>(path->c_str()))) {
        file = reinterpret_cast<FcChar8*>(path->data());
    } else {
        std::string copy = "font-" + name.substr(name.rfind('/') + 1);
        path = files::fullPath(copy, Folder::temporary);
        if (path && files::write(copy, *bytes, Folder::temporary) &&
            FcConfigAppFontAddFile(nullptr, reinterpret_cast<const FcChar8*>(path->c_str())))
            file = reinterpret_cast<FcChar8*>(path->data());
    }
    int faces = 0;
    FcPattern* pattern = file ? FcFreeTypeQuery(file, 0, nullptr, &faces) : nullptr;
    if (pattern) {
        PangoFontDescription* font = pango_fc_font_description_from_pattern(pattern, FALSE);
        gchar* text = pango_font_description_to_string(font);
        entry->second = text;
        g_free(text);
        pango_font_description_free(font);
    } else {
        logOnce("Broken font " + name);
    }
    if (pattern) FcPatternDestroy(pattern);
    pango_fc_font_map_config_changed(PANGO_FC_FONT_MAP(fontMap()));
    return entry->second;
}

LayoutPointer layoutOf(const std::string& text, const TextOptions& options) {
    LayoutPointer layout(pango_layout_new(pangoContext()));
    std::string name = isFontFile(options.font) ? nameOfFile(options.font) : options.font;
    PangoFontDescription* font = pango_font_description_from_string(name.c_str());
    pango_font_description_set_absolute_size(font, std::clamp(options.size, 1.0, 2000.0) * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font);
    pango_font_description_free(font);

    gchar* valid = g_utf8_make_valid(text.data(), static_cast<gssize>(text.size()));
    pango_layout_set_text(layout.get(), valid, -1);
    g_free(valid);
    if (options.wrapWidth > 0) {
        pango_layout_set_width(layout.get(), static_cast<int>(options.wrapWidth * PANGO_SCALE));
        pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);
    }
    pango_layout_set_alignment(layout.get(), options.align == Align::left     ? PANGO_ALIGN_LEFT
                                             : options.align == Align::centre ? PANGO_ALIGN_CENTER
                                                                              : PANGO_ALIGN_RIGHT);
    return layout;
}

double units(int pango) { return static_cast<double>(pango) / PANGO_SCALE; }

// White letters have the same number in all four channels.
bool hasColors(const std::vector<std::uint8_t>& rgba) {
    for (std::size_t i = 0; i < rgba.size(); i += 4)
        if (std::abs(rgba[i] - rgba[i + 3]) > 2 || std::abs(rgba[i + 1] - rgba[i + 3]) > 2 ||
            std::abs(rgba[i + 2] - rgba[i + 3]) > 2)
            return true;
    return false;
}

TextPicture render(const std::string& text, const TextOptions& options, double density, Color color) {
    LayoutPointer layout = layoutOf(text, options);
    PangoRectangle ink, logical;
    pango_layout_get_extents(layout.get(), &ink, &logical);
    TextPicture picture;
    picture.density = density;
    if (ink.width <= 0 || ink.height <= 0) return picture;

    density = picture.density = std::min(density, largestPicture / std::max({units(ink.width), units(ink.height), 1.0}));
    // Whole pixels around the letters, counted from the text's corner, with one to spare.
    double startX = options.wrapWidth > 0 ? 0 : units(logical.x), startY = units(logical.y);
    double left = std::floor((units(ink.x) - startX) * density) - 1;
    double top = std::floor((units(ink.y) - startY) * density) - 1;
    int width = static_cast<int>(std::ceil((units(ink.x + ink.width) - startX) * density) + 1 - left);
    int height = static_cast<int>(std::ceil((units(ink.y + ink.height) - startY) * density) + 1 - top);

    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    cairo_translate(cairo, -left, -top);
    cairo_scale(cairo, density, density);
    cairo_translate(cairo, -startX, -startY);
    cairo_set_source_rgb(cairo, color.r, color.g, color.b);
    pango_cairo_show_layout(cairo, layout.get());
    cairo_destroy(cairo);
    if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS) {
        auto rgba = toRgba(surface, width, height);
        picture.isColored = hasColors(rgba);
        picture.texture = Texture::fromPremultiplied(width, height, std::move(rgba));
        picture.texture->pixels()->isSmoothWhenSmall = false;
        picture.box = {left / density, top / density, (left + width) / density, (top + height) / density, false};
    }
    cairo_surface_destroy(surface);
    return picture;
}

// Pictures by what they show, the latest used first.
class PictureShelf {
public:
    const TextPicture* find(const std::string& key) {
        auto found = places.find(key);
        if (found == places.end()) return nullptr;
        order.splice(order.begin(), order, found->second);
        return &order.front().second;
    }
    const TextPicture& keep(const std::string& key, TextPicture picture) {
        pixels += sizeOf(picture);
        order.emplace_front(key, std::move(picture));
        places[key] = order.begin();
        while (pixels > keptPixels && order.size() > 1) {
            pixels -= sizeOf(order.back().second);
            places.erase(order.back().first);
            order.pop_back();
        }
        return order.front().second;
    }

private:
    static std::size_t sizeOf(const TextPicture& picture) {
        return picture.texture
                   ? static_cast<std::size_t>(picture.texture->pixelWidth()) * picture.texture->pixelHeight()
                   : 1;
    }
    std::list<std::pair<std::string, TextPicture>> order;
    std::unordered_map<std::string, std::list<std::pair<std::string, TextPicture>>::iterator> places;
    std::size_t pixels = 0;
};

}  // namespace

TextSize measureText(const std::string& text, const TextOptions& options) {
    LayoutPointer layout = layoutOf(text, options);
    PangoRectangle logical;
    pango_layout_get_extents(layout.get(), nullptr, &logical);
    return {options.wrapWidth > 0 ? options.wrapWidth : units(logical.width), units(logical.height)};
}

Point caretPosition(const std::string& text, const TextOptions& options, std::size_t byte) {
    LayoutPointer layout = layoutOf(text, options);
    PangoRectangle place;
    pango_layout_get_cursor_pos(layout.get(), static_cast<int>(std::min(byte, text.size())), &place, nullptr);
    return {units(place.x), units(place.y)};
}

TextPicture drawText(const std::string& text, const TextOptions& options, double density, Color color) {
    static auto* shelf = new PictureShelf;
    char look[120];
    std::snprintf(look, sizeof look, "|%.3f|%.3f|%d|%.5f|", options.size, options.wrapWidth,
                  static_cast<int>(options.align), density);
    std::string key = options.font + look + text;
    const TextPicture* white = shelf->find(key);
    if (!white) white = &shelf->keep(key, render(text, options, density, {}));
    color.a = 1;
    if (!white->isColored || color == Color{}) return *white;

    // Only the letters take the colour, an emoji keeps its own: so this text needs a picture for each colour.
    key = color.toHex() + key;
    const TextPicture* tinted = shelf->find(key);
    if (!tinted) {
        TextPicture picture = render(text, options, density, color);
        picture.isColored = true;
        tinted = &shelf->keep(key, std::move(picture));
    }
    return *tinted;
}

}  // namespace platform
