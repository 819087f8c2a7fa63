/*
 * Reads level files line by line into a tree of typed values, answers lookups in it and writes it
 * out again as elements. LevelFile hands out lines, tagOf sorts them by the element they hold, and
 * valueOf turns one into an LHObject, going back into the dictionary or array reader for a nested
 * container. The readers share the file's position, so a nested one stops just behind its closing
 * line and the outer one goes on from there. Dictionaries and arrays are handles to shared
 * storage, so changes show through their copies.
 */
#include "levels/files/lh_object.h"

#include <ostream>

#include "levels/files/lh_helpers.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace levels {

using platform::Point;

namespace {

// The order must match tagTexts, as tagOf uses the value as an index into it. none has no text, so
// it must stay out of the search orders.
enum class Tag { key, string, real, integer, yes, no, dict, dictEnd, noDict, array, arrayEnd, noArray, none };
constexpr const char* tagTexts[] = {"<key>",  "<string>", "<real>",  "<integer>", "<true/>",  "<false/>",
                                    "<dict>", "</dict>",  "<dict/>", "<array>",   "</array>", "<array/>"};

// The first of them that the line holds anywhere decides.
constexpr Tag inDictionary[] = {Tag::key, Tag::string,  Tag::real,   Tag::integer, Tag::yes,      Tag::no,
                                Tag::dict, Tag::dictEnd, Tag::noDict, Tag::array,   Tag::arrayEnd, Tag::noArray};
constexpr Tag inArray[] = {Tag::string, Tag::real,  Tag::integer,  Tag::yes,     Tag::no,     Tag::dict,
                           Tag::noDict, Tag::array, Tag::arrayEnd, Tag::noArray, Tag::dictEnd};

template <std::size_t count>
Tag tagOf(std::string_view line, const Tag (&order)[count]) {
    for (Tag tag : order)
        if (line.find(tagTexts[static_cast<int>(tag)]) != std::string_view::npos) return tag;
    return Tag::none;
}

// A line without a readable field gives an empty value. valueOf still wraps it with its type, so
// the key or position exists and reads as an empty text.
LHObject::Value textOf(std::string_view line) {
    if (std::optional<std::string> text = lh_valueForField(line)) return *text;
    return {};
}

LHObject::Value numberOf(std::string_view line) {
    if (std::optional<std::string> text = lh_valueForField(line))
        if (std::optional<double> number = lh_numberValue(*text)) return *number;
    return {};
}

// Nothing for a line that holds no value.
std::optional<LHObject> valueOf(Tag tag, std::string_view line, LevelFile& file, bool isInDictionary) {
    switch (tag) {
        case Tag::string: return LHObject(textOf(line), STRING_TYPE);
        case Tag::real: return LHObject(numberOf(line), FLOAT_TYPE);
        // Dictionaries keep an integer as the text from the file, so stringForKey returns it
        // unchanged and floatValue converts it on request. Arrays convert it at once.
        case Tag::integer: return LHObject(isInDictionary ? textOf(line) : numberOf(line), INT_TYPE);
        case Tag::yes: return LHObject(true, BOOL_TYPE);
        case Tag::no: return LHObject(false, BOOL_TYPE);
        // The opening line is already used up. Passing it on tells the reader not to look for
        // another one, which would skip into a nested or later dictionary.
        case Tag::dict: return LHObject(LHDictionary::initWithContentOfFile(file, line), LH_DICT_TYPE);
        case Tag::noDict: return LHObject(LHDictionary(), LH_DICT_TYPE);
        case Tag::noArray: return LHObject(LHArray(), LH_ARRAY_TYPE);
        case Tag::array:
            // An array cut off by the end of the file becomes an object of array type without a
            // value: its key is there, but arrayValue gives nothing.
            if (std::optional<LHArray> array = LHArray::initWithContentOfFile(file, line))
                return LHObject(*array, LH_ARRAY_TYPE);
            return LHObject({}, LH_ARRAY_TYPE);
        default: return {};
    }
}

void tell(const std::string& message, const LevelFile& file) { platform::log(message + " (" + *file.name + ")"); }

}  // namespace

// ---- The file ----

// One container within others. No editor nests as deeply as a file that is meant to do harm.
class Nested {
public:
    explicit Nested(LevelFile& file) : file(file) {
        // The count goes up even when the limit is hit, since the destructor lowers it in either
        // case. 199 open containers pass; the 200th moves the position to the end of the text, so
        // nextLine gives nothing more and the enclosing readers return one after another.
        if (++file.depth < 200) return;
        if (file.at < file.text.size()) tell("ERROR: Level file is nested too deeply.", file);
        file.at = file.text.size();
    }
    ~Nested() { --file.depth; }

private:
    LevelFile& file;
};

LevelFile::LevelFile(std::string name, std::string text)
    : name(std::make_shared<const std::string>(std::move(name))), text(std::move(text)) {}

std::optional<LevelFile> LevelFile::open(const std::string& path, platform::Folder folder) {
    std::optional<std::string> text = platform::files::read(path, folder);
    if (!text) return {};
    return LevelFile(path, std::move(*text));
}

// The line is a view into text, good only while this LevelFile stays in place with its text
// unchanged. An empty line comes back as an empty view, not as nothing.
std::optional<std::string_view> LevelFile::nextLine() {
    if (at >= text.size()) return {};
    const std::size_t end = std::min(text.find('\n', at), text.size());
    const std::string_view line = std::string_view(text).substr(at, end - at);
    // Steps over the line break. A last line without one lands one past the size, which the check
    // at the top still takes as the end: for the text ab, end is 2 and at becomes 3.
    at = end + 1;
    return line;
}

bool LevelFile::skipTo(std::string_view wanted) {
    while (std::optional<std::string_view> line = nextLine())
        if (line->find(wanted) != std::string_view::npos) return true;
    return false;
}

// ---- Dictionaries ----

struct LHDictionary::Entries {
    Objects objects;
    // Null for a dictionary built in code; messages then leave out the file name.
    std::shared_ptr<const std::string> file;  // where they stand
};

LHDictionary::LHDictionary() : entries(std::make_shared<Entries>()) {}

LHDictionary LHDictionary::initWithContentOfFile(LevelFile& file, std::string_view line) {
    Nested nested(file);
    LHDictionary read;
    read.entries->file = file.name;
    if (line.empty() && !file.skipTo("<dict>")) return read;
    // Lives across the loop, because key and value stand on separate lines. A value before the
    // first key is stored under the empty text, and of two values after one key the later one
    // stays.
    std::string key;
    // The end of the file ends the dictionary too. What was read so far is kept, unlike in an
    // array.
    while (std::optional<std::string_view> next = file.nextLine()) {
        const Tag tag = tagOf(*next, inDictionary);
        if (tag == Tag::dictEnd) break;
        if (tag == Tag::key) key = lh_valueForField(*next).value_or("");
        if (tag == Tag::arrayEnd) tell("ERROR: End of array cannot be in a dictionary", file);
        if (std::optional<LHObject> value = valueOf(tag, *next, file, true))
            read.setObjectForKey(std::move(value), key);
    }
    return read;
}

const LHObject* LHDictionary::objectForKey(std::string_view key) const {
    auto found = entries->objects.find(key);
    return found == entries->objects.end() ? nullptr : &found->second;
}

const LHObject* LHDictionary::find(std::string_view key, const char* kind) const {
    const LHObject* object = objectForKey(key);
    if (!object)
        platform::log(std::string(kind) + " for key " + std::string(key) + " is not available" +
                      (entries->file ? " (" + *entries->file + ")" : ""));
    return object;
}

// The result shares its entries with the stored dictionary, so setting something in it changes
// this tree as well.
std::optional<LHDictionary> LHDictionary::dictForKey(std::string_view key) const {
    const LHObject* object = objectForKey(key);
    return object ? object->dictValue() : std::nullopt;
}

std::optional<LHArray> LHDictionary::arrayForKey(std::string_view key) const {
    const LHObject* object = find(key, "Array");
    if (!object) return {};
    // This check only adds a message; the answer depends on the value held. An array that was cut
    // off passes it and still gives nothing.
    if (object->m_type != LH_ARRAY_TYPE)
        platform::log("Object for key " + std::string(key) + " is not an array" +
                      (entries->file ? " (" + *entries->file + ")" : ""));
    return object->arrayValue();
}

std::string LHDictionary::stringForKey(std::string_view key) const {
    const LHObject* object = find(key, "String");
    return object ? object->stringValue() : "";
}

double LHDictionary::floatForKey(std::string_view key) const {
    const LHObject* object = find(key, "Float");
    // A missing key, a flag and a text that is no number end as 0 alike, but only the missing key
    // is logged.
    return object ? object->floatValue().value_or(0) : 0;
}

double LHDictionary::intForKey(std::string_view key) const {
    const LHObject* object = find(key, "Int");
    return object ? object->intValue().value_or(0) : 0;
}

bool LHDictionary::boolForKey(std::string_view key) const {
    const LHObject* object = find(key, "Bool");
    return object && object->boolValue();
}

Point LHDictionary::pointForKey(std::string_view key) const {
    const LHObject* object = find(key, "Point");
    return object ? lh_pointFromString(object->stringValue()).value_or(Point()) : Point();
}

LHSize LHDictionary::sizeForKey(std::string_view key) const {
    const LHObject* object = find(key, "Size");
    return object ? lh_sizeFromString(object->stringValue()).value_or(LHSize()) : LHSize();
}

LHRect LHDictionary::rectForKey(std::string_view key) const {
    const LHObject* object = find(key, "Rect");
    return object ? lh_rectFromString(object->stringValue()).value_or(LHRect()) : LHRect();
}

// Copies the map before changing it, so this dictionary stays as it was. The copy goes one level
// deep: nested dictionaries and arrays are still shared between the two.
LHDictionary LHDictionary::with(const std::string& key, LHObject object) const {
    LHDictionary changed;
    *changed.entries = *entries;
    changed.setObjectForKey(std::move(object), key);
    return changed;
}

void LHDictionary::setObjectForKey(std::optional<LHObject> object, const std::string& key) {
    if (object) entries->objects.insert_or_assign(key, std::move(*object));
    else entries->objects.erase(key);
}

void LHDictionary::removeObjectForKey(std::string_view key) {
    if (auto found = entries->objects.find(key); found != entries->objects.end()) entries->objects.erase(found);
}

// Empties the shared entries, so other copies become empty too. removeSelf instead moves this copy
// alone to fresh ones.
void LHDictionary::removeAllObjects() { entries->objects.clear(); }
void LHDictionary::removeSelf() { entries = std::make_shared<Entries>(); }
const LHDictionary::Objects& LHDictionary::objects() const { return entries->objects; }

std::vector<std::string> LHDictionary::allKeys() const {
    std::vector<std::string> keys;
    // A std::map is walked in sorted key order, so the order of the file is lost here and in
    // print.
    for (const auto& [key, object] : objects()) keys.push_back(key);
    return keys;
}

LHDictionary::Objects LHDictionary::tableWithKeysAndObjects() const {
    Objects table;
    for (const auto& [key, object] : objects()) {
        if (object.isContainer() || object.m_type == LH_VOID_TYPE) continue;
        const bool isNumber = object.m_type == INT_TYPE || object.m_type == FLOAT_TYPE;
        // Integers read into a dictionary are still texts. Here 7 as a text becomes 7 as a double,
        // with its type kept; a text that cannot be converted goes in unchanged.
        std::optional<double> number = isNumber ? object.floatValue() : std::nullopt;
        table[key] = number ? LHObject(*number, *object.m_type) : object;
    }
    return table;
}

void LHDictionary::print(std::ostream& file) const {
    for (const auto& [key, object] : objects()) object.printWithKey(key, file);
}

// ---- Arrays ----

LHArray::LHArray() : elements(std::make_shared<std::vector<LHObject>>()) {}

std::optional<LHArray> LHArray::initWithContentOfFile(LevelFile& file, std::string_view line) {
    Nested nested(file);
    // With no array in the rest of the file the result is an empty one. Nothing is returned only
    // for an array that opens and does not close.
    if (line.empty() && !file.skipTo("<array>")) return LHArray();
    LHArray read;
    while (std::optional<std::string_view> next = file.nextLine()) {
        const Tag tag = tagOf(*next, inArray);
        if (tag == Tag::arrayEnd) return read;
        if (tag == Tag::dictEnd) tell("ERROR: Can't have end of dict in an array.", file);
        read.addObject(valueOf(tag, *next, file, false));
    }
    return {};
}

void LHArray::addObject(std::optional<LHObject> object) {
    if (object) elements->push_back(std::move(*object));
}

const LHObject* LHArray::objectAtIndex(int index) const {
    // Position 1 is element 0. Other methods use this as their range test: 0, negative and too
    // large positions give null. The pointer may go stale as soon as elements are added or
    // removed.
    return index >= 1 && index <= count() ? &(*elements)[static_cast<std::size_t>(index - 1)] : nullptr;
}

std::optional<LHDictionary> LHArray::dictAtIndex(int index) const {
    const LHObject* object = objectAtIndex(index);
    return object ? object->dictValue() : std::nullopt;
}

// With 3 elements, 1 asks for position 3 and 3 for position 1. 0 becomes 4, which gives nothing.
std::optional<LHDictionary> LHArray::dictAtIndex2(int index) const { return dictAtIndex(count() - index + 1); }

std::optional<LHArray> LHArray::arrayAtIndex(int index) const {
    const LHObject* object = objectAtIndex(index);
    return object ? object->arrayValue() : std::nullopt;
}

Point LHArray::pointAtIndex(int index) const {
    const LHObject* object = objectAtIndex(index);
    return object ? lh_pointFromString(object->stringValue()).value_or(Point()) : Point();
}

void LHArray::reMoveObjectAtIdx(int index) {
    if (objectAtIndex(index)) elements->erase(elements->begin() + index - 1);
}

// With 2 elements, position 3 appends, while 0 or 4 changes nothing.
void LHArray::setObjectAtIdx(LHObject object, int index) {
    if (objectAtIndex(index)) (*elements)[static_cast<std::size_t>(index - 1)] = std::move(object);
    else if (index == count() + 1) addObject(std::move(object));
}

void LHArray::removeSelf() { *this = LHArray(); }
const std::vector<LHObject>& LHArray::objects() const { return *elements; }

std::vector<LHDictionary> LHArray::dicts() const {
    std::vector<LHDictionary> found;
    for (const LHObject& each : objects())
        if (std::optional<LHDictionary> dictionary = each.dictValue()) found.push_back(std::move(*dictionary));
    return found;
}

std::vector<LHArray> LHArray::arrays() const {
    std::vector<LHArray> found;
    for (const LHObject& each : objects())
        if (std::optional<LHArray> array = each.arrayValue()) found.push_back(std::move(*array));
    return found;
}

std::vector<Point> LHArray::points() const {
    std::vector<Point> found;
    // Gives one point per element, 0, 0 where the text is no point, so positions stay in step with
    // the array.
    for (int i = 1; i <= count(); ++i) found.push_back(pointAtIndex(i));
    return found;
}

std::vector<LHObject> LHArray::tableWithObjects() const {
    std::vector<LHObject> table;
    insertObjectsInTable(table);
    return table;
}

void LHArray::insertObjectsInTable(std::vector<LHObject>& table) const {
    for (const LHObject& each : objects())
        if (!each.isContainer() && each.m_type != LH_VOID_TYPE) table.push_back(each);
}

void LHArray::print(std::ostream& file) const {
    for (const LHObject& each : objects()) each.print(file);
}

// ---- Values ----

std::optional<LHDictionary> LHObject::dictValue() const {
    const auto* value = std::get_if<LHDictionary>(&m_object);
    return value ? std::optional(*value) : std::nullopt;
}

std::optional<LHArray> LHObject::arrayValue() const {
    // The value held decides, not m_type. The two differ for an array that was cut off.
    const auto* value = std::get_if<LHArray>(&m_object);
    return value ? std::optional(*value) : std::nullopt;
}

std::string LHObject::stringValue() const {
    if (const auto* text = std::get_if<std::string>(&m_object)) return *text;
    if (const auto* number = std::get_if<double>(&m_object)) return lh_numberToString(*number);
    if (const auto* flag = std::get_if<bool>(&m_object)) return *flag ? "true" : "false";
    return "";
}

bool LHObject::boolValue() const {
    const auto* flag = std::get_if<bool>(&m_object);
    // Without a flag, holding any value counts as true: the texts 0 and false give true, an empty
    // value gives false.
    return flag ? *flag : !std::holds_alternative<std::monostate>(m_object);
}

std::shared_ptr<const LHObject> LHObject::voidValue() const {
    const auto* value = std::get_if<std::shared_ptr<const LHObject>>(&m_object);
    return value ? *value : nullptr;
}

std::optional<double> LHObject::floatValue() const {
    if (const auto* number = std::get_if<double>(&m_object)) return *number;
    if (const auto* text = std::get_if<std::string>(&m_object)) return lh_numberValue(*text);
    return {};
}

void LHObject::print(std::ostream& file) const {
    if (isContainer() || m_type == LH_VOID_TYPE) return printComplexObject(file);
    if (m_type == BOOL_TYPE) {
        file << (boolValue() ? "<true/>\n" : "<false/>\n");
        return;
    }
    const char* element = m_type == INT_TYPE      ? "integer"
                          : m_type == FLOAT_TYPE  ? "real"
                          : m_type == STRING_TYPE ? "string"
                                                  : "unknown";
    file << "<" << element << ">" << stringValue() << "</" << element << ">\n";
}

void LHObject::printWithKey(const std::string& key, std::ostream& file) const {
    file << "<key>" << key << "</key>\n";
    print(file);
}

void LHObject::printComplexObject(std::ostream& file) const {
    const char* element = m_type == LH_DICT_TYPE ? "dict" : m_type == LH_ARRAY_TYPE ? "array" : "void";
    file << "<" << element << ">\n";
    // At most one of these three writes something, as they look into the same variant. An empty
    // container still gets its opening and closing lines.
    if (std::optional<LHDictionary> dictionary = dictValue()) dictionary->print(file);
    if (std::optional<LHArray> array = arrayValue()) array->print(file);
    if (std::shared_ptr<const LHObject> value = voidValue()) value->print(file);
    file << "</" << element << ">\n";
}

}  // namespace levels
