#pragma once

#include <iosfwd>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/basics/geometry.h"
#include "platform/files/folder.h"

// What stands in a level file: typed values, and the dictionaries and arrays that hold them.
namespace levels {

enum LH_OBJECT_TYPE { INT_TYPE, FLOAT_TYPE, BOOL_TYPE, STRING_TYPE, LH_DICT_TYPE, LH_ARRAY_TYPE, LH_VOID_TYPE };

struct LHSize {
    double width = 0, height = 0;
};
// Colours are written as one, too: red and green are the origin, blue and alpha the size, each from 0 to 1.
struct LHRect {
    platform::Point origin;
    LHSize size;
};

class LHArray;
class LHObject;

// A text file with one element a line. Readers take its lines from the front to the back.
class LevelFile {
public:
    LevelFile(std::string name, std::string text);
    static std::optional<LevelFile> open(const std::string& path, platform::Folder folder);  // nothing when missing

    std::optional<std::string_view> nextLine();
    bool skipTo(std::string_view text);  // past the first line that holds it; false at the end of the file

    const std::shared_ptr<const std::string> name;  // for messages

private:
    friend class Nested;
    std::string text;
    std::size_t at = 0;
    int depth = 0;
};

// Getters never fail: a missing key costs a line in the log and gives 0, false or an empty text. Copies share their
// entries: what is set in one is seen in the other.
class LHDictionary {
public:
    LHDictionary();  // empty
    // From the file's first dictionary, or, given the line that opened it, from the lines that follow.
    static LHDictionary initWithContentOfFile(LevelFile& file, std::string_view line = {});

    const LHObject* objectForKey(std::string_view key) const;  // nullptr when it is missing, without a word
    std::optional<LHDictionary> dictForKey(std::string_view key) const;  // the same
    std::optional<LHArray> arrayForKey(std::string_view key) const;
    std::string stringForKey(std::string_view key) const;
    double floatForKey(std::string_view key) const;
    double intForKey(std::string_view key) const;  // as it is written: see lh_toInt
    bool boolForKey(std::string_view key) const;
    platform::Point pointForKey(std::string_view key) const;  // "{x, y}"; 0, 0 for any other text
    LHSize sizeForKey(std::string_view key) const;
    LHRect rectForKey(std::string_view key) const;  // "{{x, y}, {width, height}}"

    LHDictionary with(const std::string& key, LHObject object) const;  // entries of its own, and this one
    void setObjectForKey(std::optional<LHObject> object, const std::string& key);
    void removeObjectForKey(std::string_view key);
    void removeAllObjects();
    void removeSelf();  // lets go of the entries; other copies keep them

    using Objects = std::map<std::string, LHObject, std::less<>>;
    const Objects& objects() const;
    std::vector<std::string> allKeys() const;
    bool isEmpty() const { return objects().empty(); }
    Objects tableWithKeysAndObjects() const;  // without dictionaries and arrays
    void print(std::ostream& file) const;     // the lines between <dict> and </dict>

private:
    const LHObject* find(std::string_view key, const char* kind) const;  // tells of a missing one
    struct Entries;
    std::shared_ptr<Entries> entries;
};

// Positions count from 1. Copies share their elements.
class LHArray {
public:
    LHArray();
    // Nothing when the file ends before the array does.
    static std::optional<LHArray> initWithContentOfFile(LevelFile& file, std::string_view line = {});

    void addObject(std::optional<LHObject> object);
    const LHObject* objectAtIndex(int index) const;  // nullptr when there is none
    std::optional<LHDictionary> dictAtIndex(int index) const;
    std::optional<LHDictionary> dictAtIndex2(int index) const;  // from the end: 1 is the last
    std::optional<LHArray> arrayAtIndex(int index) const;
    platform::Point pointAtIndex(int index) const;
    void reMoveObjectAtIdx(int index);
    void setObjectAtIdx(LHObject object, int index);
    int count() const { return static_cast<int>(objects().size()); }
    void removeSelf();

    const std::vector<LHObject>& objects() const;
    std::vector<LHDictionary> dicts() const;  // elements that are dictionaries
    std::vector<LHArray> arrays() const;
    std::vector<platform::Point> points() const;
    std::vector<LHObject> tableWithObjects() const;  // without dictionaries and arrays
    void insertObjectsInTable(std::vector<LHObject>& table) const;
    void print(std::ostream& file) const;

private:
    std::shared_ptr<std::vector<LHObject>> elements;
};

class LHObject {
public:
    using Value = std::variant<std::monostate, double, bool, std::string, LHDictionary, LHArray,
                               std::shared_ptr<const LHObject>>;  // the last one: any value, of LH_VOID_TYPE
    LHObject() = default;
    LHObject(Value value, LH_OBJECT_TYPE type) : m_object(std::move(value)), m_type(type) {}

    std::optional<LHDictionary> dictValue() const;
    std::optional<LHArray> arrayValue() const;
    std::string stringValue() const;
    bool boolValue() const;  // whatever is there and is not false
    std::shared_ptr<const LHObject> voidValue() const;
    std::optional<double> floatValue() const;  // texts are converted, if they can be
    std::optional<double> intValue() const { return floatValue(); }
    void removeSelf() { *this = {}; }

    bool isContainer() const { return m_type == LH_DICT_TYPE || m_type == LH_ARRAY_TYPE; }
    void print(std::ostream& file) const;
    void printWithKey(const std::string& key, std::ostream& file) const;
    void printComplexObject(std::ostream& file) const;  // a container with its lines around it

    Value m_object;
    std::optional<LH_OBJECT_TYPE> m_type;
};

}  // namespace levels
