/*
 * Lists the sounds of the game and builds the one store that plays them. The two tables hold plain
 * constants; at the first call of soundLoader, listOf turns each into a list by id, and the store
 * receives both. Code elsewhere uses only the ids, so a sound's file can be exchanged here alone.
 */
#include "app/setting/sound_list.h"

#include "lib/assets.h"

namespace app {
namespace {

using Type = lib::SoundEntry::Type;

// Fields are given by position, so a row that sets a volume has to write its type first, as
// "touch" does.
struct Row {
    // Unique within its table, while several ids may share a file: "back", "button" and "touch"
    // all play "tap", the last at half volume.
    const char* id;
    // Without folder root and extension: "notes/c" becomes "/notes/c.ogg" in listOf.
    const char* file;
    Type type = Type::sound;
    double volume = 1;
};

// Ready whenever they are needed.
constexpr Row soundRows[] = {
    {"back", "tap"},         {"button", "tap"},
    {"bg", "bg", Type::stream}, {"touch", "tap", Type::sound, 0.5},
    {"paging", "paging"},    {"win_ribbon", "win_ribbon"},
    {"count_down", "beep1"},
};

// Loaded in groups: "build", "cut", "gallery".
constexpr Row dynamicRows[] = {
    {"build_monster_eat", "eat"},
    {"build_hit_color", "tap"},
    {"build_hit_block", "select_block"},
    {"build_hit_block_catagory", "tap"},
    {"build_place_block", "place_block", Type::sound, 0.5},
    {"build_place_block_ok", "fit_one"},
    {"build_place_block_all_ok", "fit_all"},
    {"build_block_vanish1", "drop_block"},
    {"build_block_vanish2", "drop_block"},
    {"build_delete", "delete"},
    {"build_wheel_clone", "clone_wheel"},

    {"build_1pianoc", "notes/c"},
    {"build_2pianod", "notes/d"},
    {"build_3pianoe", "notes/e"},
    {"build_4pianof", "notes/f"},
    {"build_5pianog", "notes/g"},
    {"build_6pianoa", "notes/a"},
    {"build_7pianob", "notes/b"},
    {"build_n1", "notes/1"},
    {"build_n2", "notes/2"},
    {"build_n3", "notes/3"},
    {"build_n4", "notes/4"},
    {"build_n5", "notes/5"},

    {"build_default", "bg", Type::stream},
    {"build_theme_05", "bg", Type::stream},
    {"build_theme_play_mode_dark", "bg", Type::stream},
    {"build_theme_02", "theme/theme2", Type::stream},
    {"build_theme_01", "theme/theme3", Type::stream},
    {"build_theme_06", "theme/theme4", Type::stream},
    {"build_theme_07", "theme/theme5", Type::stream},
    {"build_theme_10", "theme/theme6", Type::stream},
    {"build_theme_04", "theme/theme7", Type::stream},
    {"build_theme_03", "theme/theme8", Type::stream},
    {"build_theme_11", "theme/theme9", Type::stream},
    {"build_theme_08", "theme/theme10", Type::stream},
    {"build_theme_09", "theme/theme11", Type::stream},
    {"build_theme_12", "theme/theme12", Type::stream},

    {"cut_ok", "cut_ok"},
    {"cut_moving", "drawing_move", Type::sound, 0},  // mute
    {"gallery_camera", "camera"},
    {"gallery_delete", "delete"},
};

// The array's length is deduced, so a new row needs no other change. Of two rows with the same id,
// the later one replaces the earlier.
template <std::size_t count>
lib::BaseSoundList::List listOf(const Row (&rows)[count]) {
    lib::BaseSoundList::List list;
    for (const Row& row : rows)
        list[row.id] = {lib::sound(std::string("/") + row.file + ".ogg"), row.type, row.volume};
    return list;
}

}  // namespace

// The store is created once and shared by all callers; what one of them plays or stops on a
// channel is therefore seen by the others.
lib::BaseSoundList& soundLoader() {
    static lib::BaseSoundList store(listOf(soundRows), listOf(dynamicRows));
    return store;
}

}  // namespace app
