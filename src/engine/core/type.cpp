#include "engine/core/type.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

namespace {

std::map<std::string, const Type& (*)(), std::less<>>& Registry() {
    static std::map<std::string, const Type& (*)(), std::less<>> registry;
    return registry;
}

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

}  // namespace

void Reading::Fail(const std::string& what) const {
    throw DataError(source + ": " + (place.empty() ? "" : place + ": ") + what);
}

const Field* Type::FindField(std::string_view name) const {
    // The last one: a derived class may hide a field of its base.
    const auto found = std::find_if(fields.rbegin(), fields.rend(), [&](const Field& field) { return field.name == name; });
    return found == fields.rend() ? nullptr : &*found;
}

const Method* Type::FindMethod(std::string_view name) const {
    const auto found = std::find_if(methods.begin(), methods.end(), [&](const Method& method) { return method.name == name; });
    return found == methods.end() ? nullptr : &*found;
}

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

bool Type::Register(const char* name, const Type& (*type)()) {
    return Registry().emplace(name, type).second;
}

void ReadFields(const Type& type, void* object, const Json& json, Reading& reading) {
    value_types::RequireObject(json, reading);
    for (const auto& [name, member] : json.items()) {
        const Reading::Step step(reading, name);
        const Field* field = type.FindField(name);
        if (field) {
            if (reading.Try([&] { field->type->read(field->address(object), member, reading); }) || !type.value) continue;
            const Value fresh(*type.value);
            field->type->assign(field->address(object), field->address(const_cast<void*>(fresh.Data())));
        } else if (!reading.allowUnknown) {
            std::vector<std::string> names;
            for (const Field& known : type.fields) names.push_back(known.name);
            reading.Fail(type.name + " has no field of this name; it has " + (names.empty() ? "none" : Choices(name, names)));
        }
    }
}

void WriteFields(const Type& type, const void* object, Json& json) {
    json = Json::object();
    for (const Field& field : type.fields) field.type->write(field.address(const_cast<void*>(object)), json[field.name]);
}

FieldPlace FindFieldPlace(const Type& type, void* object, std::string_view path, bool append) {
    const std::size_t end = path.find_first_of(".[");
    const Field* field = type.FindField(path.substr(0, end));
    if (!field) return {};
    FieldPlace place{field->address(object), field->type};
    if (end == std::string_view::npos) return place;
    std::string_view rest = path.substr(end);

    if (rest[0] == '[') {
        if (place.type->kind != ValueType::Kind::List || !place.type->entry) return {};
        const std::size_t close = rest.find(']');
        if (close == std::string_view::npos) return {};
        const std::size_t count = place.type->count(place.value);
        std::size_t index = count;
        if (close > 1) std::from_chars(rest.data() + 1, rest.data() + close, index);
        if (index >= count && (!append || !place.type->resize)) return {};
        if (index >= count) place.type->resize(place.value, index + 1);
        place = {place.type->entry(place.value, index), place.type->element};
        rest.remove_prefix(close + 1);
        if (rest.empty()) return place;
    }
    // A dot: on into the record.
    if (!place.type->record || place.type->kind != ValueType::Kind::Record) return {};
    return FindFieldPlace(*place.type->record, place.value, rest.substr(1), append);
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
    reading.Fail("there is no \"" + text + "\"; there is " + Choices(text, names));
}

void ReadReference(const Json& json, Reading& reading, const ValueType& type, std::function<bool(Tracked*)> set) {
    if (json.is_null()) return;
    if (!json.is_string()) reading.Fail("expected the name or path of what it refers to, not " + json.dump());
    if (reading.resolve && !json.get<std::string>().empty()) reading.resolve(json.get<std::string>(), std::move(set), type);
}

void WriteReference(Tracked* object, Json& json) {
    if (const auto* sceneObject = dynamic_cast<SceneObject*>(object)) json = sceneObject->Path();
    else if (const auto* component = dynamic_cast<Component*>(object)) json = component->Object().Path();
    else if (const auto* asset = dynamic_cast<Asset*>(object)) json = asset->Name();
    else json = nullptr;
}

void ReadCall(DataCall& call, const Json& json, Reading& reading) {
    RequireObject(json, reading);
    for (const auto& [name, member] : json.items()) {
        const Reading::Step step(reading, name);
        if (name == "object") {
            ReadReference(member, reading, ValueTypeOf<Ref<Tracked>>(), [&call](Tracked* target) {
                call.target = target;
                return true;
            });
        } else if (name == "method") {
            ReadText(call.method, member, reading);
        } else if (name == "arguments") {
            for (const Json& argument : RequireList(member, reading)) call.arguments.push_back(ReadPlainValue(argument, reading));
        } else {
            reading.Fail("a call has \"object\", \"method\" and \"arguments\"");
        }
    }
}

Value ReadPlainValue(const Json& json, Reading& reading) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_integer()) return json.get<int>();
    if (json.is_number()) return json.get<float>();
    if (json.is_string()) return json.get<std::string>();
    reading.Fail("expected true, false, a number or a text, not " + json.dump());
}

ValueType Make<std::string>::Type() {
    ValueType type = Basic<std::string>("text", ValueType::Kind::Text);
    type.read = [](void* value, const Json& json, Reading& reading) { ReadText(*static_cast<std::string*>(value), json, reading); };
    type.write = [](const void* value, Json& json) { json = *static_cast<const std::string*>(value); };
    return type;
}

ValueType Make<Json>::Type() {
    ValueType type = Basic<Json>("anything", ValueType::Kind::Other);
    type.read = [](void* value, const Json& json, Reading&) { *static_cast<Json*>(value) = json; };
    type.write = [](const void* value, Json& json) { json = *static_cast<const Json*>(value); };
    return type;
}

ValueType Make<Vec2>::Type() {
    ValueType type = Basic<Vec2>("[x, y]", ValueType::Kind::Other);
    type.read = [](void* value, const Json& json, Reading& reading) {
        if (!json.is_array() || json.size() != 2) reading.Fail("expected [x, y], not " + json.dump());
        *static_cast<Vec2*>(value) = {static_cast<float>(ReadReal(json[0], reading)), static_cast<float>(ReadReal(json[1], reading))};
    };
    type.write = [](const void* value, Json& json) {
        const Vec2& v = *static_cast<const Vec2*>(value);
        json = Json::array({v.x, v.y});
    };
    return type;
}

// "#F4B63F", or with its opacity "#F4B63F80".
ValueType Make<Color>::Type() {
    ValueType type = Basic<Color>("colour", ValueType::Kind::Other);
    type.read = [](void* value, const Json& json, Reading& reading) {
        if (!json.is_string() || !ParseColor(json.get<std::string>(), *static_cast<Color*>(value)))
            reading.Fail("expected a colour such as \"#F4B63F\", not " + json.dump());
    };
    type.write = [](const void* value, Json& json) { json = ColorText(*static_cast<const Color*>(value)); };
    return type;
}

}  // namespace value_types

template const ValueType& ValueTypeOf<bool>();
template const ValueType& ValueTypeOf<int>();
template const ValueType& ValueTypeOf<std::int64_t>();
template const ValueType& ValueTypeOf<float>();
template const ValueType& ValueTypeOf<double>();
template const ValueType& ValueTypeOf<std::string>();
template const ValueType& ValueTypeOf<Vec2>();
template const ValueType& ValueTypeOf<Color>();
template const ValueType& ValueTypeOf<Json>();
template const ValueType& ValueTypeOf<Ref<Tracked>>();
template const ValueType& ValueTypeOf<std::vector<int>>();
template const ValueType& ValueTypeOf<std::vector<float>>();
template const ValueType& ValueTypeOf<std::vector<bool>>();
template const ValueType& ValueTypeOf<std::vector<std::string>>();
template const ValueType& ValueTypeOf<std::vector<Ref<SceneObject>>>();
