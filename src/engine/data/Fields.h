// One description of every type: its members in order, read at run time. JSON, authored content, the fields that a
// template fills, named sets and deep copies all work from it, so that none of them needs code per type.
//
//   class CarBuild { ... FIELDS(CarBuild, Mods, Upgrades, _bodyPaint) };         inside the class, private ones too
//   class CarReward : public RewardBase { ... FIELDS_OF_DERIVED(CarReward, RewardBase, Car) };   the base's come first
//   class CarReplay { ... FIELDS(CarReplay, FrameInputs, Keyframes, Frames) };    int Frames() const: written, not read
//   FIELDS_OUTSIDE(Vec3, x, y, z)                                                beside a type that is not ours
//   ENUM_NAMES(ContractColor, Orange, Blue, Pink)                                beside an enumeration
//   REGISTER_TYPE(CarReward)                                                     in a .cpp: it can be made by its name
//   TRAVELS_BY_NAME(ContractColor)                                               beside an enumeration: else a number
//   static constexpr TypeFamily Family{"type", "Reward"};                        in a base: see TypeFamily
//   DESCRIBED_IN_SOURCE(CarBuild), DESCRIBE(CarBuild)                            behind a large type, and in one .cpp:
//                                                                                other units need not compile it
//
// A record may have two hooks: BeforeWrite() const fills the members that only documents need, AfterRead() takes them
// back.
#pragma once
#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/core/Object.h"
#include "engine/math/Math.h"

struct TypeTable;
class SceneObject;

enum class TypeKind {
    Plain,  // a value without a description: it can only be copied
    Bool,
    Integer,
    Float,
    Double,
    Text,
    Enumeration,
    Record,
    List,
    Map,
    Optional,
    Owned,      // std::unique_ptr or std::shared_ptr to a record, possibly of a derived type
    Reference,  // Ref<T>
};

struct FieldEntry {
    std::string_view name;  // as written in the class
    const TypeTable& (*type)();
    void* (*in)(void* object);  // the member's address in an object
};

// A value that a type works out: documents show it, reading leaves it alone.
struct PropertyEntry {
    std::string_view name;
    const TypeTable& (*type)();
    void (*get)(const void* object, const std::function<void(const void* value)>& visit);
};

// Types that travel in one member are told apart by their first one, "type", which is the class's name without an
// ending that all of them have.
struct TypeFamily {
    std::string_view discriminator, ending;
};

struct TypeTable {
    std::string_view name;  // without namespace
    const std::type_info* info = nullptr;
    TypeKind kind = TypeKind::Plain;
    std::size_t size = 0;
    bool isPlainMemory = false;  // can be copied with memcpy: no text, list or reference inside

    void (*copy)(void* to, const void* from) = nullptr;             // absent where a type cannot be copied
    bool (*equals)(const void* left, const void* right) = nullptr;  // absent where it cannot be compared
    void (*reset)(void* value) = nullptr;                           // to what its constructor gives

    std::vector<FieldEntry> fields;  // a record's members, the bases' first
    std::vector<PropertyEntry> properties;
    std::vector<const TypeTable& (*)()> bases;  // those that FIELDS_OF_DERIVED names
    bool IsA(const TypeTable& other) const;     // the other type, or derived from it
    void (*beforeWrite)(const void* record) = nullptr;
    void (*afterRead)(void* record) = nullptr;

    struct {  // an integer or the number behind an enumeration
        std::int64_t (*get)(const void* value) = nullptr;
        bool (*set)(void* value, std::int64_t number) = nullptr;  // false where it does not fit
        bool isUnsigned = false;
    } integer;
    std::span<const std::pair<std::string_view, std::int64_t>> names;  // an enumeration's
    bool travelsByName = false;
    const TypeFamily* family = nullptr;

    struct {  // a list, array or set
        const TypeTable& (*element)() = nullptr;
        std::size_t (*size)(const void* list) = nullptr;
        void (*each)(const void* list, const std::function<void(const void* element)>& visit) = nullptr;
        void (*add)(void* list, const std::function<void(void* element)>& fill) = nullptr;
        void (*clear)(void* list) = nullptr;
        bool isFixed = false;  // std::array: `add` fills the elements from the first on
    } list;
    struct {
        const TypeTable& (*key)() = nullptr;
        const TypeTable& (*value)() = nullptr;
        std::size_t (*size)(const void* map) = nullptr;
        void (*each)(const void* map, const std::function<void(const void* key, const void* value)>& visit) = nullptr;
        void (*add)(void* map, const std::function<void(void* key)>& fillKey,
                    const std::function<void(void* value)>& fillValue) = nullptr;
        void (*clear)(void* map) = nullptr;
    } map;
    struct {  // optional and owned values
        const TypeTable& (*target)() = nullptr;
        void* (*get)(const void* holder) = nullptr;         // none where it is empty
        void* (*fill)(void* holder) = nullptr;              // makes the target's own type
        void (*adopt)(void* holder, void* made) = nullptr;  // owned: takes what `make` of a derived type gave
        void (*clear)(void* holder) = nullptr;
    } holder;
    struct {
        const std::type_info* target = nullptr;
        const TypeTable& (*table)() = nullptr;
        Object* (*get)(const void* reference) = nullptr;
        bool (*set)(void* reference, Object* target) = nullptr;  // false where it is no such thing
        bool isInScene = false;                                  // to a scene object or component; others are assets
    } reference;

    // Registered types only.
    void* (*make)() = nullptr;                      // a new one, as its base pointer where polymorphic
    Object* (*makeObject)() = nullptr;              // engine objects
    void* (*fromObject)(Object* object) = nullptr;  // none where it is no such thing
    const std::type_info* (*dynamicType)(const void* value) = nullptr;
    std::uint32_t callbacks = 0;  // components: which callbacks they have
    std::uint32_t number = 0;     // components: a small one of its own
};

// A part of a type's name: "CarBuild" for game::CarBuild.
template<class T>
constexpr std::string_view TypeNameOf() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("T = ") + 4);
    text = text.substr(0, text.rfind(']'));
    if (const auto scope = text.substr(0, text.find('<')).rfind("::"); scope != text.npos)
        text = text.substr(scope + 2);
    return text;
}

template<class T>
const TypeTable& TableOf();

// ---------------------------------------------------------------------------------------------------------------------

template<class T>
struct OutsideFields;  // specialised by FIELDS_OUTSIDE
template<class T>
concept HasOutsideFields = requires { OutsideFields<T>::IsPresent; };
template<class T>
concept HasEnumNames = requires(T value) { EnumNamesOf(value); };

// Which callbacks a component has; filled in by the header of Component.
template<class T>
struct ComponentCallbacks {
    static constexpr std::uint32_t Value = 0;
};

template<class T>
class FieldLister {
public:
    explicit FieldLister(TypeTable& table) : _table(table) {}
    template<auto Member>
    void Add(std::string_view name) {
        if constexpr (std::is_member_function_pointer_v<decltype(Member)>) {
            using Type = std::remove_cvref_t<std::invoke_result_t<decltype(Member), const T&>>;
            _table.properties.push_back(
                {name, &TableOf<Type>, [](const void* object, const std::function<void(const void*)>& visit) {
                     const auto& value = (static_cast<const T*>(object)->*Member)();
                     visit(&value);
                 }});
        } else {
            using Type = std::remove_cvref_t<decltype(std::declval<T&>().*Member)>;
            _table.fields.push_back(
                {name, &TableOf<Type>, [](void* object) -> void* { return &(static_cast<T*>(object)->*Member); }});
        }
    }
    template<class Base>
    void AddBase() {
        _table.bases.push_back(&TableOf<Base>);
    }

private:
    TypeTable& _table;
};

namespace fields_detail {
// The compiler writes a value that no member has as a number: "(Language)12".
template<auto Value>
consteval bool IsMember() {
    const std::string_view text = __PRETTY_FUNCTION__;
    return text[text.find("Value = ") + 8] != '(';
}
// Whoever adds a member writes it behind another one.
template<class Enum, const auto& Names, std::size_t... I>
consteval bool HasAll(std::index_sequence<I...>) {
    const auto isNamed = [](std::int64_t value) {
        for (const auto& [name, known] : Names)
            if (known == value) return true;
        return false;
    };
    return ((isNamed(Names[I].second + 1) || !IsMember<static_cast<Enum>(Names[I].second + 1)>()) && ...);
}
template<class T>
concept IsRecord = HasOutsideFields<T> || requires(FieldLister<T>& lister) { T::ListFields(lister); };
template<class T>
struct IsRef : std::false_type {};
template<class T>
struct IsRef<Ref<T>> : std::true_type {};
template<class T>
struct IsOwner : std::false_type {};
template<class T>
struct IsOwner<std::unique_ptr<T>> : std::true_type {};
template<class T>
struct IsOwner<std::shared_ptr<T>> : std::true_type {};
template<class T>
struct IsOptional : std::false_type {};
template<class T>
struct IsOptional<std::optional<T>> : std::true_type {};
template<class T>
struct IsArray : std::false_type {};
template<class T, std::size_t N>
struct IsArray<std::array<T, N>> : std::true_type {};
template<class T>
concept IsMap = requires {
    typename T::key_type;
    typename T::mapped_type;
};
template<class T>
concept IsSequence = requires(T& list) {
    list.emplace_back();
    list.size();
    typename T::value_type;
};
template<class T>
concept IsSet = !IsMap<T> && requires(T& set, typename T::value_type value) {
    set.insert(value);
    typename T::key_type;
};

// A list says that it can be copied, whatever lies in it.
template<class T>
constexpr bool IsCopyable() {
    if constexpr (IsMap<T>)
        return IsCopyable<typename T::mapped_type>();
    else if constexpr (IsSequence<T>)
        return IsCopyable<typename T::value_type>();
    else
        return std::is_copy_assignable_v<T> && std::is_copy_constructible_v<T>;
}

// Lists claim to be comparable whatever they hold.
template<class T>
constexpr bool IsComparable =
    std::equality_comparable<T> && !IsMap<T> && !IsSequence<T> && !IsSet<T> && !IsArray<T>::value;
template<class T>
constexpr bool IsComparable<std::optional<T>> = IsComparable<T>;

template<class T>
void DescribeInteger(TypeTable& table) {
    table.integer.get = [](const void* value) { return static_cast<std::int64_t>(*static_cast<const T*>(value)); };
    if constexpr (std::is_enum_v<T>) {
        table.integer.set = [](void* value, std::int64_t number) {
            *static_cast<T*>(value) = static_cast<T>(number);
            return std::in_range<std::underlying_type_t<T>>(number);
        };
    } else {
        table.integer.isUnsigned = std::is_unsigned_v<T>;
        table.integer.set = [](void* value, std::int64_t number) {
            if (sizeof(T) < 8 && !std::in_range<T>(number)) return false;
            *static_cast<T*>(value) = static_cast<T>(number);
            return true;
        };
    }
}

template<class T>
void DescribeList(TypeTable& table) {
    using Element = typename T::value_type;
    table.kind = TypeKind::List;
    table.list.element = &TableOf<Element>;
    table.list.size = [](const void* list) -> std::size_t { return static_cast<const T*>(list)->size(); };
    table.list.each = [](const void* list, const std::function<void(const void*)>& visit) {
        for (const auto& element : *static_cast<const T*>(list)) {
            if constexpr (std::is_same_v<T, std::vector<bool>>) {
                const bool value = element;
                visit(&value);
            } else {
                visit(&element);
            }
        }
    };
    if constexpr (IsArray<T>::value) {
        table.list.isFixed = true;
        table.list.add = nullptr;
    } else if constexpr (IsSet<T>) {
        table.list.add = [](void* list, const std::function<void(void*)>& fill) {
            Element element{};
            fill(&element);
            static_cast<T*>(list)->insert(std::move(element));
        };
        table.list.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    } else {
        table.list.add = [](void* list, const std::function<void(void*)>& fill) {
            if constexpr (std::is_same_v<T, std::vector<bool>>) {
                bool element = false;
                fill(&element);
                static_cast<T*>(list)->push_back(element);
            } else {
                fill(&static_cast<T*>(list)->emplace_back());
            }
        };
        table.list.clear = [](void* list) { static_cast<T*>(list)->clear(); };
    }
}

template<class T>
void DescribeMap(TypeTable& table) {
    using Key = typename T::key_type;
    using Value = typename T::mapped_type;
    table.kind = TypeKind::Map;
    table.map.key = &TableOf<Key>;
    table.map.value = &TableOf<Value>;
    table.map.size = [](const void* map) -> std::size_t { return static_cast<const T*>(map)->size(); };
    table.map.each = [](const void* map, const std::function<void(const void*, const void*)>& visit) {
        for (const auto& [key, value] : *static_cast<const T*>(map)) visit(&key, &value);
    };
    table.map.add = [](void* map, const std::function<void(void*)>& fillKey,
                       const std::function<void(void*)>& fillValue) {
        Key key{};
        fillKey(&key);
        fillValue(&(*static_cast<T*>(map))[std::move(key)]);
    };
    table.map.clear = [](void* map) { static_cast<T*>(map)->clear(); };
}

template<class T, class Target>
void DescribeHolder(TypeTable& table) {
    table.holder.target = &TableOf<Target>;
    table.holder.get = [](const void* holder) -> void* {
        const auto& value = *static_cast<const T*>(holder);
        return value ? const_cast<std::remove_const_t<Target>*>(&*value) : nullptr;
    };
    table.holder.clear = [](void* holder) { *static_cast<T*>(holder) = {}; };
    if constexpr (IsOptional<T>::value) {
        table.kind = TypeKind::Optional;
        table.holder.fill = [](void* holder) -> void* { return &static_cast<T*>(holder)->emplace(); };
    } else {
        table.kind = TypeKind::Owned;
        if constexpr (std::is_default_constructible_v<Target>) {
            table.holder.fill = [](void* holder) -> void* {
                *static_cast<T*>(holder) = T(new Target);
                return static_cast<T*>(holder)->get();
            };
        }
        table.holder.adopt = [](void* holder, void* made) { *static_cast<T*>(holder) = T(static_cast<Target*>(made)); };
    }
}

template<class T, class Target>
void DescribeReference(TypeTable& table);
}  // namespace fields_detail

class Component;

template<class T>
TypeTable MakeTable() {
    using namespace fields_detail;
    TypeTable table;
    table.name = TypeNameOf<T>();
    table.info = &typeid(T);
    table.size = sizeof(T);
    table.isPlainMemory = std::is_trivially_copyable_v<T>;
    if constexpr (IsCopyable<T>() && !std::is_base_of_v<Object, T>)
        table.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (IsComparable<T>)
        table.equals = [](const void* a, const void* b) {
            return *static_cast<const T*>(a) == *static_cast<const T*>(b);
        };
    if constexpr (std::is_default_constructible_v<T> && std::is_move_assignable_v<T> && !std::is_base_of_v<Object, T>)
        table.reset = [](void* value) { *static_cast<T*>(value) = T{}; };
    if constexpr (std::is_polymorphic_v<T>)
        table.dynamicType = [](const void* value) { return &typeid(*static_cast<const T*>(value)); };
    if constexpr (requires(const T& record) { record.BeforeWrite(); })
        table.beforeWrite = [](const void* record) { static_cast<const T*>(record)->BeforeWrite(); };
    if constexpr (requires(T& record) { record.AfterRead(); })
        table.afterRead = [](void* record) { static_cast<T*>(record)->AfterRead(); };
    if constexpr (requires { T::Family.discriminator; }) table.family = &T::Family;

    if constexpr (std::is_same_v<T, bool>)
        table.kind = TypeKind::Bool;
    else if constexpr (std::is_integral_v<T>)
        table.kind = TypeKind::Integer, DescribeInteger<T>(table);
    else if constexpr (std::is_same_v<T, float>)
        table.kind = TypeKind::Float;
    else if constexpr (std::is_same_v<T, double>)
        table.kind = TypeKind::Double;
    else if constexpr (std::is_same_v<T, std::string>)
        table.kind = TypeKind::Text;
    else if constexpr (std::is_enum_v<T>) {
        table.kind = TypeKind::Enumeration, DescribeInteger<T>(table);
        if constexpr (HasEnumNames<T>) table.names = EnumNamesOf(T{});
        table.travelsByName = requires { TravelsByName(T{}); };
    } else if constexpr (IsRef<T>::value)
        DescribeReference<T, typename T::Target>(table);
    else if constexpr (IsOptional<T>::value)
        DescribeHolder<T, typename T::value_type>(table);
    else if constexpr (IsOwner<T>::value)
        DescribeHolder<T, typename T::element_type>(table);
    else if constexpr (HasOutsideFields<T>) {
        table.kind = TypeKind::Record;
        FieldLister<T> lister(table);
        OutsideFields<T>::ListFields(lister);
    } else if constexpr (IsRecord<T>) {
        table.kind = TypeKind::Record;
        FieldLister<T> lister(table);
        T::ListFields(lister);
    } else if constexpr (IsMap<T>)
        DescribeMap<T>(table);
    else if constexpr (IsArray<T>::value || IsSequence<T> || IsSet<T>)
        DescribeList<T>(table);
    else if constexpr (std::is_base_of_v<Object, T>)
        table.kind = TypeKind::Record;  // an object without fields
    return table;
}

template<class T>
const TypeTable& TableOf() {
    static const TypeTable table = MakeTable<T>();
    return table;
}

template<class T, class Target>
void fields_detail::DescribeReference(TypeTable& table) {
    table.kind = TypeKind::Reference;
    table.reference.target = &typeid(Target);
    table.reference.get = [](const void* reference) -> Object* {
        Target* target = static_cast<const T*>(reference)->Get();
        if constexpr (std::is_base_of_v<Object, Target>)
            return target;
        else
            return dynamic_cast<Object*>(target);
    };
    table.reference.set = [](void* reference, Object* target) {
        Target* wanted = dynamic_cast<Target*>(target);
        *static_cast<T*>(reference) = wanted;
        return wanted || !target;
    };
    // An interface is one of components.
    table.reference.isInScene = !std::is_base_of_v<Object, Target> || std::is_base_of_v<Component, Target> ||
                                std::is_same_v<Target, SceneObject>;
}

// ---------------------------------------------------------------------------------------------------------------------

// The types that content can name and that are made at run time.
class TypeRegistry {
public:
    static void Add(const TypeTable& table);
    static const TypeTable* Find(std::string_view name);
    static const TypeTable* Find(const std::type_info& type);
    static const std::vector<const TypeTable*>& All();
};

namespace fields_detail {
inline std::uint32_t NextTypeNumber = 0;
template<class T>
TypeTable MakeRegisteredTable() {
    TypeTable table = TableOf<T>();
    if constexpr (std::is_base_of_v<Object, T>) {
        if constexpr (std::is_default_constructible_v<T>)
            table.makeObject = []() -> Object* { return Object::New<T>(); };
        table.fromObject = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
        table.callbacks = ComponentCallbacks<T>::Value;
        table.number = NextTypeNumber++;
    } else if constexpr (std::is_default_constructible_v<T>) {
        table.make = []() -> void* { return new T; };
    }
    return table;
}
template<class T>
struct Registration {
    Registration() {
        static const TypeTable table = MakeRegisteredTable<T>();
        TypeRegistry::Add(table);
    }
};
}  // namespace fields_detail

#define REGISTER_TYPE(Type) \
    static const fields_detail::Registration<Type> FIELDS_JOIN(_registered, __COUNTER__) {}
#define FIELDS_JOIN(a, b) FIELDS_JOIN_2(a, b)
#define FIELDS_JOIN_2(a, b) a##b

#define DESCRIBED_IN_SOURCE(Type) extern template const TypeTable& TableOf<Type>()
#define DESCRIBE(Type) template const TypeTable& TableOf<Type>()

// FIELDS works for up to 340 members.
#define FIELDS(Class, ...)                                                        \
    static void ListFields([[maybe_unused]] auto& lister) {                       \
        __VA_OPT__(FIELDS_SCAN_FOR(__VA_ARGS__)(FIELDS_STEP(Class, __VA_ARGS__))) \
    }
#define FIELDS_OF_DERIVED(Class, Base, ...)                                       \
    static void ListFields(auto& lister) {                                        \
        Base::ListFields(lister);                                                 \
        lister.template AddBase<Base>();                                          \
        __VA_OPT__(FIELDS_SCAN_FOR(__VA_ARGS__)(FIELDS_STEP(Class, __VA_ARGS__))) \
    }
#define FIELDS_OUTSIDE(Class, ...)                                                                             \
    template<>                                                                                                 \
    struct OutsideFields<Class> {                                                                              \
        static constexpr bool IsPresent = true;                                                                \
        static void ListFields(auto& lister) { FIELDS_SCAN_FOR(__VA_ARGS__)(FIELDS_STEP(Class, __VA_ARGS__)) } \
    };
#define FIELDS_STEP(Class, member, ...)           \
    lister.template Add<&Class::member>(#member); \
    __VA_OPT__(FIELDS_AGAIN FIELDS_NOTHING(Class, __VA_ARGS__))
#define FIELDS_AGAIN() FIELDS_STEP
#define FIELDS_NOTHING ()
// Each step to the next member takes a scan. Up to twenty members do with few: most classes have no more, and every
// scan goes over all of them.
#define FIELDS_SCAN_FOR(...) FIELDS_SCAN_BY(FIELDS_21ST(__VA_ARGS__, , , , , , , , , , , , , , , , , , , , , ))
#define FIELDS_SCAN_BY(...) FIELDS_FIRST(__VA_OPT__(FIELDS_SCAN_3, ) FIELDS_SCAN_1, )
#define FIELDS_FIRST(first, ...) first
#define FIELDS_21ST(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, wanted, ...) wanted
#define FIELDS_SCAN_3(...) FIELDS_SCAN_2(FIELDS_SCAN_2(FIELDS_SCAN_2(FIELDS_SCAN_2(__VA_ARGS__))))
#define FIELDS_SCAN_2(...) FIELDS_SCAN_1(FIELDS_SCAN_1(FIELDS_SCAN_1(FIELDS_SCAN_1(__VA_ARGS__))))
#define FIELDS_SCAN_1(...) FIELDS_SCAN_0(FIELDS_SCAN_0(FIELDS_SCAN_0(FIELDS_SCAN_0(__VA_ARGS__))))
#define FIELDS_SCAN_0(...) FIELDS_SCAN(FIELDS_SCAN(FIELDS_SCAN(FIELDS_SCAN(__VA_ARGS__))))
#define FIELDS_SCAN(...) __VA_ARGS__

#define ENUM_NAMES(Enum, ...)                                                                           \
    constexpr std::span<const std::pair<std::string_view, std::int64_t>> EnumNamesOf(Enum) {            \
        static constexpr std::pair<std::string_view, std::int64_t> names[] = {                          \
            FIELDS_SCAN_FOR(__VA_ARGS__)(ENUM_STEP(Enum, __VA_ARGS__))};                                \
        static_assert(fields_detail::HasAll<Enum, names>(std::make_index_sequence<std::size(names)>{}), \
                      "ENUM_NAMES lacks a member of " #Enum);                                           \
        return names;                                                                                   \
    }
#define TRAVELS_BY_NAME(Enum) \
    constexpr void TravelsByName(Enum) {}
#define ENUM_STEP(Enum, member, ...) \
    {#member, static_cast<std::int64_t>(Enum::member)}, __VA_OPT__(ENUM_AGAIN FIELDS_NOTHING(Enum, __VA_ARGS__))
#define ENUM_AGAIN() ENUM_STEP

FIELDS_OUTSIDE(Vec2, x, y)
FIELDS_OUTSIDE(Vec3, x, y, z)
FIELDS_OUTSIDE(Vec4, x, y, z, w)
FIELDS_OUTSIDE(IVec2, x, y)
FIELDS_OUTSIDE(Quat, x, y, z, w)
FIELDS_OUTSIDE(Colour, r, g, b, a)
FIELDS_OUTSIDE(Rect, x, y, width, height)
FIELDS_OUTSIDE(Bounds, min, max)
FIELDS_OUTSIDE(Pose, position, rotation)

DESCRIBED_IN_SOURCE(bool);
DESCRIBED_IN_SOURCE(std::int32_t);
DESCRIBED_IN_SOURCE(float);
DESCRIBED_IN_SOURCE(std::string);
DESCRIBED_IN_SOURCE(std::vector<std::string>);
DESCRIBED_IN_SOURCE(Vec2);
DESCRIBED_IN_SOURCE(Vec3);
DESCRIBED_IN_SOURCE(Colour);
