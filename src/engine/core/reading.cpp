#include "engine/core/reading.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/core/asset.h"
#include "engine/core/new_names.h"
#include "engine/core/open_enum.h"
#include "engine/core/scene_object.h"
#include "engine/core/text.h"
#include "engine/core/type.h"

namespace {

// "one, two or three", the nearest first, for an error's last words.
std::string Choices(const std::string& wrong, std::vector<std::string> names) {
    const auto distance = [&](const std::string& name) {
        std::vector<std::size_t> row(name.size() + 1);
        for (std::size_t i = 0; i <= name.size(); i++) row[i] = i;
        for (std::size_t i = 1; i <= wrong.size(); i++) {
            std::size_t corner = row[0]++;
            for (std::size_t j = 1; j <= name.size(); j++)
                corner = std::exchange(row[j], std::min({row[j] + 1, row[j - 1] + 1, corner + (wrong[i - 1] != name[j - 1])}));
        }
        return row[name.size()];
    };
    std::stable_sort(names.begin(), names.end(), [&](const std::string& a, const std::string& b) { return distance(a) < distance(b); });
    if (names.size() > 5) names.resize(5);
    return Join(names, ", ");
}

std::string NoSuchName(const std::string& text, const std::vector<std::string>& names) {
    return "there is no \"" + text + "\"; there is " + Choices(text, names);
}

// A number of the type's own width, such as a short. Its low bytes come first on every machine that the game runs on.
void SetInteger(const ValueType& type, void* value, long long number) { std::memcpy(value, &number, type.size); }

long long GetInteger(const ValueType& type, const void* value) {
    long long number = 0;
    std::memcpy(&number, value, type.size);
    const int unused = 64 - 8 * static_cast<int>(type.size);
    return type.isSigned ? number << unused >> unused : number;
}

void ReadInteger(const ValueType& type, void* value, const Json& json, Reading& reading) {
    const int bits = 8 * static_cast<int>(type.size) - (type.isSigned || type.size == 8 ? 1 : 0);
    const long long max = std::numeric_limits<long long>::max() >> (63 - bits);
    SetInteger(type, value, value_types::ReadInteger(json, reading, type.isSigned ? -max - 1 : 0, max));
}

void ReadEnumeration(const ValueType& type, void* value, const Json& json, Reading& reading) {
    long long number = 0;
    if (!json.is_string()) {
        number = value_types::ReadInteger(json, reading, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    } else if (!enums::Parse(type.names(), json.get_ref<const std::string&>(), false, number)) {
        reading.unknownValues++;
        std::vector<std::string> names;
        for (const EnumEntry& entry : type.names()) names.push_back(entry.name);
        reading.Fail(NoSuchName(json.get<std::string>(), names) + WhereNewNamesGo(type.names()));
    }
    SetInteger(type, value, number);
    if (!reading.dropped || enums::Has(type.names(), number)) return;
    reading.unknownValues++;
    reading.Fail("there is no value " + json.dump());
}

// In place: what refers to something is set later, where it then lies.
void ReadList(const ValueType& type, void* value, const Json& json, Reading& reading) {
    value_types::RequireList(json, reading);
    type.Reset(value);
    if (type.resize) type.resize(value, json.size());
    else if (json.size() != type.Count(value)) reading.Fail("expected " + std::to_string(type.Count(value)) + " entries");
    for (std::size_t i = 0; i < json.size(); i++) {
        const Reading::Step step(reading, "[" + std::to_string(i) + "]");
        type.element->Read(type.Entry(value, i), json[i], reading);
    }
}

void ReadSet(const ValueType& type, void* value, const Json& json, Reading& reading) {
    value_types::RequireList(json, reading);
    type.Reset(value);
    for (std::size_t i = 0; i < json.size(); i++) {
        const Reading::Step step(reading, "[" + std::to_string(i) + "]");
        Value entry(*type.element);
        type.element->Read(entry.Data(), json[i], reading);
        type.insert(value, entry.Data());
    }
}

// Maps are objects whose keys are texts, names of an enumeration, or numbers.
std::string KeyText(const ValueType& type, const void* key) {
    if (type.kind == ValueType::Kind::Text) return *static_cast<const std::string*>(key);
    return type.kind == ValueType::Kind::Enumeration ? enums::Name(type.names(), GetInteger(type, key)) : std::to_string(GetInteger(type, key));
}

Value ReadKey(const ValueType& type, const std::string& text, Reading& reading) {
    Value key(type);
    const bool isText = type.kind == ValueType::Kind::Text || type.kind == ValueType::Kind::Enumeration;
    type.Read(key.Data(), isText ? Json(text) : ParseJson(text, reading.source), reading);
    return key;
}

void ReadMap(const ValueType& type, void* value, const Json& json, Reading& reading) {
    value_types::RequireObject(json, reading);
    type.Reset(value);
    for (const auto& [name, member] : json.items()) {
        const Reading::Step step(reading, name);
        Value key;
        const bool isSound = reading.Try([&] {
            key = ReadKey(*type.key, name, reading);
            type.element->Read(type.insert(value, key.Data()), member, reading);
        });
        if (!isSound && key) type.erase(value, key.Data());
    }
}

void WriteReference(Tracked* object, Json& json) {
    if (const auto* sceneObject = dynamic_cast<SceneObject*>(object)) json = sceneObject->Path();
    else if (const auto* component = dynamic_cast<Component*>(object)) json = component->Object().Path();
    else if (const auto* asset = dynamic_cast<Asset*>(object)) json = asset->Name();
    else json = nullptr;
}

}  // namespace

void Reading::Fail(const std::string& what) const {
    throw DataError(source + ": " + (place.empty() ? "" : place + ": ") + what);
}

void ValueType::Read(void* value, const Json& json, Reading& reading) const {
    if (read) return read(*this, value, json, reading);
    switch (kind) {
        case Kind::Bool:        return value_types::ReadBool(*static_cast<bool*>(value), json, reading);
        case Kind::Integer:     return ReadInteger(*this, value, json, reading);
        case Kind::Real:        return FromNumber(value, value_types::ReadReal(json, reading));
        case Kind::Enumeration: return ReadEnumeration(*this, value, json, reading);
        case Kind::Text:        return value_types::ReadText(*static_cast<std::string*>(value), json, reading);
        case Kind::Record:      return ReadFields(*record, value, json, reading);
        case Kind::List:        return ReadList(*this, value, json, reading);
        case Kind::Set:         return ReadSet(*this, value, json, reading);
        case Kind::Map:         return ReadMap(*this, value, json, reading);
        case Kind::Reference:
            SetObject(value, nullptr);
            return value_types::ReadReference(json, reading, *this, [this, value](Tracked* object) { return SetObject(value, object); });
        case Kind::Pointer:
            if (json.is_null()) return Reset(value);
            return element->Read(target(value, true), json, reading);
        case Kind::Other: reading.Fail("data can't say what a " + name + " is");
    }
}

void ValueType::Write(const void* value, Json& json) const {
    if (write) return write(*this, value, json);
    switch (kind) {
        case Kind::Bool: json = *static_cast<const bool*>(value); break;
        case Kind::Enumeration:
            if (GetInteger(*this, value) >= OpenEnum::FirstAdded) {
                json = enums::Name(names(), GetInteger(*this, value));
                break;
            }
            [[fallthrough]];
        case Kind::Integer:
            if (isSigned) json = GetInteger(*this, value);
            else json = static_cast<unsigned long long>(GetInteger(*this, value));
            break;
        case Kind::Real:
            if (size == sizeof(float)) json = *static_cast<const float*>(value);
            else json = *static_cast<const double*>(value);
            break;
        case Kind::Text:      json = *static_cast<const std::string*>(value); break;
        case Kind::Reference: WriteReference(Object(value), json); break;
        case Kind::Record:    WriteFields(*record, value, json); break;
        case Kind::Pointer:
            if (const void* inner = target(const_cast<void*>(value), false)) element->Write(inner, json);
            else json = nullptr;
            break;
        case Kind::List:
            json = Json::array();
            for (std::size_t i = 0; i < Count(value); i++) element->Write(Entry(const_cast<void*>(value), i), json.emplace_back());
            break;
        case Kind::Set:
            json = Json::array();
            visit(const_cast<void*>(value), [&](const void* entry, void*) { element->Write(entry, json.emplace_back()); });
            break;
        case Kind::Map:
            json = Json::object();
            visit(const_cast<void*>(value), [&](const void* name, void* entry) { element->Write(entry, json[KeyText(*key, name)]); });
            break;
        case Kind::Other: json = nullptr; break;
    }
}

void ReadFields(const Type& type, void* object, const Json& json, Reading& reading) {
    value_types::RequireObject(json, reading);
    for (const auto& [name, member] : json.items()) {
        const Reading::Step step(reading, name);
        const Field* field = type.FindField(name);
        if (field) {
            const ValueType& fieldType = field->type();
            if (reading.Try([&] { fieldType.Read(field->Address(object), member, reading); }) || !type.value.size) continue;
            Value fresh(type.value);
            fieldType.Assign(field->Address(object), field->Address(fresh.Data()));
        } else if (reading.allowUnknown) {
            reading.unknownFields++;
        } else {
            std::vector<std::string> names;
            for (const Field& known : type.fields) names.push_back(known.name);
            reading.Fail(type.name + " has no field of this name; it has " + (names.empty() ? "none" : Choices(name, names)));
        }
    }
}

void WriteFields(const Type& type, const void* object, Json& json) {
    json = Json::object();
    for (const Field& field : type.fields) field.type().Write(field.Address(const_cast<void*>(object)), json[field.name]);
}

namespace value_types {

void ReadBool(bool& value, const Json& json, Reading& reading) {
    if (!json.is_boolean()) reading.Fail("expected true or false, not " + json.dump());
    value = json.get<bool>();
}

long long ReadInteger(const Json& json, Reading& reading, long long min, long long max) {
    if (!json.is_number()) reading.Fail("expected a whole number, not " + json.dump());
    // A whole number may be written as 3.0: tools do.
    const double real = json.get<double>();
    if (real != std::floor(real)) reading.Fail("expected a whole number, not " + json.dump());
    if (real < static_cast<double>(min) || real > static_cast<double>(max))
        reading.Fail("expected a number from " + std::to_string(min) + " to " + std::to_string(max) + ", not " + json.dump());
    return json.is_number_integer() ? json.get<long long>() : static_cast<long long>(real);
}

double ReadReal(const Json& json, Reading& reading) {
    if (!json.is_number()) reading.Fail("expected a number, not " + json.dump());
    return json.get<double>();
}

void ReadText(std::string& value, const Json& json, Reading& reading) {
    if (json.is_null()) value.clear();
    else if (json.is_string()) value = json.get<std::string>();
    else reading.Fail("expected a text, not " + json.dump());
}

const Json& RequireList(const Json& json, Reading& reading) {
    if (!json.is_array()) reading.Fail("expected a list, not " + json.dump().substr(0, 60));
    return json;
}

const Json& RequireObject(const Json& json, Reading& reading) {
    if (!json.is_object()) reading.Fail("expected an object with members, not " + json.dump().substr(0, 60));
    return json;
}

void FailEnumeration(const std::string& text, const std::vector<std::string>& names, Reading& reading) {
    reading.Fail(NoSuchName(text, names));
}

void ReadReference(const Json& json, Reading& reading, const ValueType& type, std::function<bool(Tracked*)> set) {
    if (json.is_null()) return;
    if (!json.is_string()) reading.Fail("expected the name or path of what it refers to, not " + json.dump());
    if (reading.resolve && !json.get<std::string>().empty()) reading.resolve(json.get<std::string>(), std::move(set), type);
}

Value ReadPlainValue(const Json& json, Reading& reading) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_integer()) return json.get<int>();
    if (json.is_number()) return json.get<float>();
    if (json.is_string()) return json.get<std::string>();
    reading.Fail("expected true, false, a number or a text, not " + json.dump());
}

}  // namespace value_types
