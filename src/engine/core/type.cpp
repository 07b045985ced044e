/*
 * Describes classes and values at run time, so that fields can be reached and methods called by
 * name. Functions that return a Type are registered under a name, and Find and All call them to
 * get at the descriptions. Inherit, AddField and AddMethod fill a Type, bases first, because a
 * class's own entries displace inherited ones of the same name. FindFieldPlace then turns a path
 * into an address and its ValueType, and Method::Invoke converts arguments before the call. The
 * Make functions fill in the ValueTypes that both rely on, some with functions to read and write
 * JSON.
 */
#include "engine/core/type.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

namespace {

// Built at the first call, so a registration that runs before main finds it ready. It holds
// functions instead of Types, so registering a class doesn't yet ask for its description. With
// std::less<> a string_view can be looked up without making a string.
std::map<std::string, const Type& (*)(), std::less<>>& Registry() {
    static std::map<std::string, const Type& (*)(), std::less<>> registry;
    return registry;
}

}  // namespace

// The ValueType inside points back to this object, so a Type must stay at its address. The class
// counts as part of the engine if src/engine/ occurs anywhere in the path of its file.
Type::Type(const char* name, const char* file) : name(name), partOfEngine(std::string_view(file).find("src/engine/") != std::string_view::npos) {
    value.name = name;
    value.kind = ValueType::Kind::Record;
    value.record = this;
}

const Field* Type::FindField(std::string_view name) const {
    // The last one: a derived class may hide a field of its base.
    const auto found = std::find_if(fields.rbegin(), fields.rend(), [&](const Field& field) { return field.name == name; });
    return found == fields.rend() ? nullptr : &*found;
}

// Takes the first match, so of several overloads in one class the one added first is found. If two
// bases have a method of that name, the earlier base wins, whereas FindField prefers the later
// one.
const Method* Type::FindMethod(std::string_view name) const {
    const auto found = std::find_if(methods.begin(), methods.end(), [&](const Method& method) { return method.name == name; });
    return found == methods.end() ? nullptr : &*found;
}

// Goes up through all bases, however deep. Types are compared by address, so there may be only one
// description of each class.
bool Type::Is(const Type& other) const {
    return this == &other || std::any_of(bases.begin(), bases.end(), [&](const Type* base) { return base->Is(other); });
}

const Type* Type::Find(std::string_view name) {
    const auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : &found->second();
}

std::vector<const Type*> Type::All() {
    std::vector<const Type*> all;
    for (const auto& [name, type] : Registry()) all.push_back(&type());
    return all;
}

// The first registration of a name stays. A second one changes nothing and returns false.
bool Type::Register(const char* name, const Type& (*type)()) {
    return Registry().emplace(name, type).second;
}

// Copies what the base has at this moment, including what it inherited itself, so the base must be
// complete. The offset is where the base lies within the derived class: with a base at 16, its
// field at 8 becomes a field at 24.
void Type::Inherit(const Type& base, std::ptrdiff_t offset) {
    bases.push_back(&base);
    for (Field field : base.fields) {
        field.offset += offset;
        fields.push_back(std::move(field));
    }
    for (Method method : base.methods) {
        method.offset += offset;
        methods.push_back(std::move(method));
    }
    // Everything added so far now counts as inherited. Hence all bases come before the first
    // AddMethod, or the class's own overloads would displace each other.
    inheritedMethods = methods.size();
}

void Type::AddField(const char* name, ValueTypeFunction type, std::ptrdiff_t offset) {
    // A field of the same name goes, whether inherited or not, and the new one takes its place at
    // the end of the list.
    std::erase_if(fields, [&](const Field& field) { return field.name == name; });
    fields.push_back({name, type, offset});
}

void Type::AddMethod(const char* name, std::vector<ValueTypeFunction> parameters, void (*call)(void*, Value*, Value&)) {
    // Only the inherited methods at the front are searched, so that overloads within the class
    // itself stay side by side.
    const auto ownMethods = methods.begin() + static_cast<std::ptrdiff_t>(inheritedMethods);
    const auto hidden = std::remove_if(methods.begin(), ownMethods, [&](const Method& method) { return method.name == name; });
    // Counted before the erase, which makes the iterator invalid. If Open, Close and Show are
    // inherited and Close is added, Show moves up to second place, the count becomes 2 and one
    // leftover entry is erased.
    inheritedMethods = static_cast<std::size_t>(hidden - methods.begin());
    methods.erase(hidden, ownMethods);
    // The offset is 0 because call expects the class itself. Inherit adds the shift for derived
    // classes.
    methods.push_back({name, std::move(parameters), 0, call});
}

// The object must be of the class whose Type gave this method, since the offset is counted from
// there. There are no default arguments: the number has to match exactly.
Value Method::Invoke(void* object, std::span<const Value> arguments) const {
    if (arguments.size() != parameters.size())
        throw DataError(name + " takes " + std::to_string(parameters.size()) + " arguments, not " + std::to_string(arguments.size()));
    std::vector<Value> own;
    for (std::size_t i = 0; i < arguments.size(); i++) own.push_back(arguments[i].Converted(parameters[i]()));
    Value result;
    call(static_cast<char*>(object) + offset, own.data(), result);
    return result;
}

// Follows a path such as "marks[2].icon" one field at a time and calls itself for what is behind
// the dot. A name or entry that doesn't exist gives an empty place. With append, a list may grow
// to hold the entry.
FieldPlace FindFieldPlace(const Type& type, void* object, std::string_view path, bool append) {
    const std::size_t end = path.find_first_of(".[");
    const Field* field = type.FindField(path.substr(0, end));
    if (!field) return {};
    FieldPlace place{field->Address(object), &field->type()};
    if (end == std::string_view::npos) return place;
    std::string_view rest = path.substr(end);

    if (rest[0] == '[') {
        if (!place.type->entries) return {};
        const std::size_t close = rest.find(']');
        if (close == std::string_view::npos) return {};
        const std::size_t count = place.type->Count(place.value);
        // Empty brackets keep this index, one past the last entry, so "goals[]" is found only with
        // append.
        std::size_t index = count;
        if (close > 1) std::from_chars(rest.data() + 1, rest.data() + close, index);
        if (index >= count && (!append || !place.type->resize)) return {};
        // With 2 entries, "[5]" makes the list 6 long. The address of the entry is taken
        // afterwards, since growing may move the entries.
        if (index >= count) place.type->resize(place.value, index + 1);
        place = {place.type->Entry(place.value, index), place.type->element};
        rest.remove_prefix(close + 1);
        if (rest.empty()) return place;
    }
    // A dot: on into the record.
    if (!place.type->record || place.type->kind != ValueType::Kind::Record) return {};
    return FindFieldPlace(*place.type->record, place.value, rest.substr(1), append);
}

namespace value_types {

// Never deleted, because other ValueTypes and places keep its address. Each call makes a new one.
const ValueType& Build(void (*make)(ValueType& type)) {
    auto& type = *new ValueType;
    make(type);
    return type;
}

void MakeNumber(ValueType& type, ValueType::Kind kind, std::size_t size, bool isSigned) {
    // The name tells the kind, not the width: integers of 4 and 8 bytes are both "int". An
    // enumeration would end up as "float" here, so MakeEnumeration sets its name afterwards.
    type.name = kind == ValueType::Kind::Bool ? "bool" : kind == ValueType::Kind::Integer ? "int" : "float";
    type.kind = kind;
    type.size = type.alignment = size;
    type.isSigned = isSigned;
    type.isPlain = true;
}

void MakeEnumeration(ValueType& type, std::size_t size, bool isSigned, std::span<const EnumEntry> (*names)()) {
    MakeNumber(type, ValueType::Kind::Enumeration, size, isSigned);
    type.name = "enumeration";
    type.names = names;
}

void MakeReference(ValueType& type, const Type* record, bool (*fits)(Tracked* object)) {
    type.name = "reference";
    type.kind = ValueType::Kind::Reference;
    // The value itself is an ObjectId, not a pointer.
    type.size = sizeof(ObjectId);
    type.alignment = alignof(ObjectId);
    type.isPlain = true;
    // A reference has a record although it contains none, which is why FindFieldPlace checks the
    // kind as well and doesn't walk on into another object.
    type.record = record;
    type.fits = fits;
}

void MakeOf(ValueType& type, ValueType::Kind kind, const ValueType& element, const ValueType* key) {
    const bool isList = kind == ValueType::Kind::List || kind == ValueType::Kind::Set;
    // Only the element is named: a map from text to int is a "map of int". Kinds other than list,
    // set and map just bear the name of their element.
    type.name = (isList ? "list of " : kind == ValueType::Kind::Map ? "map of " : "") + element.name;
    type.kind = kind;
    type.element = &element;
    type.key = key;
}

void Make<std::string>::Type(ValueType& type) {
    MakeWhole<std::string>(type);
    type.name = "text";
    type.kind = ValueType::Kind::Text;
}

void Make<Json>::Type(ValueType& type) {
    MakeWhole<Json>(type);
    type.name = "anything";
    // Takes any JSON as it is, so there is nothing to check.
    type.read = [](const ValueType&, void* value, const Json& json, Reading&) { *static_cast<Json*>(value) = json; };
    type.write = [](const ValueType&, const void* value, Json& json) { json = *static_cast<const Json*>(value); };
}

// Its entries are single bits.
void Make<std::vector<bool>>::Type(ValueType& type) {
    MakeWhole<std::vector<bool>>(type);
    type.name = "list of bool";
    type.kind = ValueType::Kind::List;
    type.read = [](const ValueType&, void* value, const Json& json, Reading& reading) {
        std::vector<bool> bits;
        for (std::size_t i = 0; i < RequireList(json, reading).size(); i++) {
            const Reading::Step step(reading, "[" + std::to_string(i) + "]");
            // A bool of its own, because a vector of bool has no bool in it that ReadBool could
            // refer to. The old list stays until all entries are read.
            bool bit = false;
            ReadBool(bit, json[i], reading);
            bits.push_back(bit);
        }
        *static_cast<std::vector<bool>*>(value) = std::move(bits);
    };
    type.write = [](const ValueType&, const void* value, Json& json) {
        json = Json::array();
        for (const bool bit : *static_cast<const std::vector<bool>*>(value)) json.push_back(bit);
    };
}

void Make<Vec2>::Type(ValueType& type) {
    MakeWhole<Vec2>(type);
    type.name = "[x, y]";
    type.read = [](const ValueType&, void* value, const Json& json, Reading& reading) {
        // The next line takes both entries unchecked, so it relies on Fail not returning.
        if (!json.is_array() || json.size() != 2) reading.Fail("expected [x, y], not " + json.dump());
        *static_cast<Vec2*>(value) = {static_cast<float>(ReadReal(json[0], reading)), static_cast<float>(ReadReal(json[1], reading))};
    };
    type.write = [](const ValueType&, const void* value, Json& json) {
        const Vec2& v = *static_cast<const Vec2*>(value);
        json = Json::array({v.x, v.y});
    };
}

// "#F4B63F", or with its opacity "#F4B63F80".
void Make<Color>::Type(ValueType& type) {
    MakeWhole<Color>(type);
    type.name = "colour";
    type.read = [](const ValueType&, void* value, const Json& json, Reading& reading) {
        // The test for a string comes first, since get would throw its own error for anything
        // else.
        if (!json.is_string() || !ParseColor(json.get<std::string>(), *static_cast<Color*>(value)))
            reading.Fail("expected a colour such as \"#F4B63F\", not " + json.dump());
    };
    type.write = [](const ValueType&, const void* value, Json& json) { json = ColorText(*static_cast<const Color*>(value)); };
}

}  // namespace value_types

// Explicit instantiations: the code for these types is generated in this file even if nothing here
// calls it. A list or map is a type of its own and needs its own line beside that of its element.
template const ValueType& ValueTypeOf<bool>();
template const ValueType& ValueTypeOf<int>();
template const ValueType& ValueTypeOf<std::int64_t>();
template const ValueType& ValueTypeOf<float>();
template const ValueType& ValueTypeOf<double>();
template const ValueType& ValueTypeOf<std::string>();
template const ValueType& ValueTypeOf<Vec2>();
template const ValueType& ValueTypeOf<Color>();
template const ValueType& ValueTypeOf<Json>();
template const ValueType& ValueTypeOf<DateTime>();
template const ValueType& ValueTypeOf<TimeSpan>();
template const ValueType& ValueTypeOf<Ref<Tracked>>();
template const ValueType& ValueTypeOf<std::vector<int>>();
template const ValueType& ValueTypeOf<std::vector<float>>();
template const ValueType& ValueTypeOf<std::vector<bool>>();
template const ValueType& ValueTypeOf<std::vector<std::string>>();
template const ValueType& ValueTypeOf<std::vector<Ref<SceneObject>>>();
template const ValueType& ValueTypeOf<std::map<std::string, int>>();
template const ValueType& ValueTypeOf<std::map<std::string, std::string>>();
