/*
 * Turns described values into bytes and back by walking their TypeTable, one branch for each kind
 * of type. Write and Read mirror each other and must change together, since apart from counts and
 * tags nothing in the bytes says what comes next. Read shortens the span it is given, so each
 * piece begins where the last one ended. Car events are told apart by a tag, which is their place
 * in EventTypes.
 */
#include "cars/replay/CompactBinary.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "cars/events/BodyEvents.h"
#include "cars/events/TrickEvents.h"
#include "cars/replay/FrameIndex.h"
#include "foundation/StringUtility.h"
#include "gamedata/GameDatabase.h"

// Put and Take copy numbers as they lie in memory, which gives the little endian form on such
// machines alone.
static_assert(std::endian::native == std::endian::little);

namespace {

using Bytes = CompactBinary::Bytes;
using Input = std::span<const std::uint8_t>;

constexpr std::uint8_t None = 255;
constexpr std::uint8_t WideTag = 250;  // two more bytes follow

// In the order of their tags.
const std::vector<const TypeTable*>& EventTypes() {
    // The place in this list is the tag: BodyCollideChangeEvent is 0, WheelGroundedChangeEvent 10.
    // New types go at the end, or the later tags would shift for other builds. The vector is never
    // deleted, so it stays usable while other statics are destroyed.
    static const auto& types = *new std::vector<const TypeTable*>{
        &TableOf<BodyCollideChangeEvent>(),   &TableOf<BodyDriftChangeEvent>(),    &TableOf<BodyGroundedEndEvent>(),
        &TableOf<BodyGroundedStartEvent>(),   &TableOf<BodySleepChangeEvent>(),    &TableOf<EngineStateChangeEvent>(),
        &TableOf<NitroSyncEvent>(),           &TableOf<TrickOneShotEvent>(),       &TableOf<TrickOngoingEndedEvent>(),
        &TableOf<TrickOngoingStartedEvent>(), &TableOf<WheelGroundedChangeEvent>()};
    return types;
}

// ------------------------------------------------------------------------------------------------------------- pieces

template<class T>
void Put(Bytes& bytes, T value) {
    CompactBinary::Put(bytes, value);
}
Input Take(Input& bytes, std::size_t count) { return CompactBinary::Take(bytes, count); }
template<class T>
T Take(Input& bytes) {
    return CompactBinary::Take<T>(bytes);
}

// The complement of the byte count marks UTF-8. "abc" becomes -4, then 3 for its UTF-16 units,
// then three bytes. An empty text is a single 0.
void PutText(Bytes& bytes, const std::string& text) {
    if (text.empty()) return Put<std::int32_t>(bytes, 0);
    Put<std::int32_t>(bytes, ~std::int32_t(text.size()));
    Put<std::int32_t>(bytes, std::int32_t(StringUtility::ToUtf16(text).size()));
    bytes.insert(bytes.end(), text.begin(), text.end());
}

std::string TakeText(Input& bytes) {
    const auto count = Take<std::int32_t>(bytes);
    // -1 is the complement of 0, an empty text as well; no unit count is read after it.
    if (count == 0 || count == -1) return {};
    if (count > 0) {
        // UTF-16, as other builds may write it.
        const auto units = Take(bytes, std::size_t(count) * 2);
        std::u16string text(std::size_t(count), u'\0');
        std::memcpy(text.data(), units.data(), units.size());
        return StringUtility::FromUtf16(text);
    }
    Take<std::int32_t>(bytes);  // the number of UTF-16 units
    // Undoes the complement: -4 gives 3 bytes.
    const auto text = Take(bytes, std::size_t(~count));
    return {text.begin(), text.end()};
}

// Records that are a single value of fixed size.
bool IsBare(const TypeTable& type) {
    // Both directions leave out the member count for these, so a Vec3 takes 12 bytes and not 13.
    // Without a count they can't grow later as other records can.
    return type.info == &typeid(Percent) || type.info == &typeid(FrameIndex) || type.info == &typeid(Vec3);
}

}  // namespace

// -------------------------------------------------------------------------------------------------------------- write

void CompactBinary::Write(const TypeTable& type, const void* value, Bytes& bytes) {
    const auto writeMembers = [&](const TypeTable& record, const void* object) {
        for (const auto& field : record.fields) Write(field.type(), field.in(const_cast<void*>(object)), bytes);
    };
    switch (type.kind) {
        case TypeKind::Bool:
            return Put<std::uint8_t>(bytes, *static_cast<const bool*>(value));
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            // Four bytes whatever the member's own width, so the value has to fit into 32 bits.
            return Put(bytes, std::int32_t(type.integer.get(value)));
        case TypeKind::Float:
            return Put(bytes, *static_cast<const float*>(value));
        case TypeKind::Record:
            // The count shares its byte with 255 for none, so a record must have fewer than 255
            // members.
            if (!IsBare(type)) Put(bytes, std::uint8_t(type.fields.size()));
            return writeMembers(type, value);
        case TypeKind::List:
            Put(bytes, std::int32_t(type.list.size(value)));
            return type.list.each(value, [&](const void* entry) { Write(type.list.element(), entry, bytes); });
        case TypeKind::Reference: {
            const auto* definition = dynamic_cast<const GameDatabaseElement*>(type.reference.get(value));
            Put<std::uint8_t>(bytes, definition != nullptr);
            if (definition) PutText(bytes, definition->GetId());
            return;
        }
        case TypeKind::Owned: {
            const auto* event = static_cast<const CarEvent*>(type.holder.get(value));
            if (!event) return Put(bytes, None);
            // Matched by the event's exact runtime class; a class derived from a listed one isn't
            // found and throws below.
            const auto found = std::ranges::find(EventTypes(), typeid(*event),
                                                 [](const TypeTable* known) -> auto& { return *known->info; });
            if (found == EventTypes().end()) throw CompactBinaryError("This is no car event that can travel");
            Put(bytes, std::uint8_t(found - EventTypes().begin()));
            Put(bytes, std::uint8_t((*found)->fields.size()));
            // The cast gives the start of the whole object, from which the found table reaches its
            // members. The CarEvent part need not lie there.
            return writeMembers(**found, dynamic_cast<const void*>(event));
        }
        default:
            throw CompactBinaryError("\"" + std::string(type.name) + "\" has no compact form");
    }
}

// --------------------------------------------------------------------------------------------------------------- read

void CompactBinary::Read(const TypeTable& type, void* value, Input& bytes) {
    const auto readMembers = [&](const TypeTable& record, void* object) {
        const std::size_t count = IsBare(record) ? record.fields.size() : Take<std::uint8_t>(bytes);
        // 255 means that there is no record. Nothing was read into the object, and the caller
        // decides what that means.
        if (count == None) return false;
        // Unknown members at the end can't be skipped, because their sizes aren't in the bytes.
        if (count > record.fields.size())
            throw CompactBinaryError("\"" + std::string(record.name) + "\" has too many members");
        // With fewer members than the table has, the rest keep the values the object already had.
        for (std::size_t i = 0; i < count; ++i) Read(record.fields[i].type(), record.fields[i].in(object), bytes);
        return true;
    };
    switch (type.kind) {
        case TypeKind::Bool:
            *static_cast<bool*>(value) = Take<std::uint8_t>(bytes) != 0;
            return;
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            type.integer.set(value, Take<std::int32_t>(bytes));
            return;
        case TypeKind::Float:
            *static_cast<float*>(value) = Take<float>(bytes);
            return;
        case TypeKind::Record:
            readMembers(type, value);
            return;
        case TypeKind::List: {
            type.list.clear(value);
            const auto count = Take<std::int32_t>(bytes);
            // An entry takes at least a byte, so a count above the bytes left is damage, caught
            // before any entry is made. -1 passes and leaves the list empty.
            if (count < -1 || (count > 0 && std::size_t(count) > bytes.size()))
                throw CompactBinaryError("A list is longer than the record");
            for (int i = 0; i < count; ++i)
                type.list.add(value, [&](void* entry) { Read(type.list.element(), entry, bytes); });
            return;
        }
        case TypeKind::Reference: {
            // Cleared first, so that an absent definition also replaces an old one.
            type.reference.set(value, nullptr);
            if (Take<std::uint8_t>(bytes) == 0) return;
            // What this build does not know reads as none.
            const auto id = TakeText(bytes);
            type.reference.set(value, StringUtility::IsBlank(id) ? nullptr : GameDatabase::Lookup(id));
            return;
        }
        case TypeKind::Owned: {
            type.holder.clear(value);
            std::size_t tag = Take<std::uint8_t>(bytes);
            if (tag == None) return;
            // The bytes 250, 10, 0 give tag 10, the same event as the single byte 10. Write uses
            // the short form.
            if (tag == WideTag) tag = Take<std::uint16_t>(bytes);
            if (tag >= EventTypes().size()) throw CompactBinaryError("There is no car event " + std::to_string(tag));
            const auto& known = *EventTypes()[tag];
            void* event = TypeRegistry::Find(*known.info)->make();
            // Handed to its holder before its members are read, so that it has an owner if they
            // turn out damaged and throw.
            type.holder.adopt(value, event);
            // A member count of 255 after a valid tag also reads as no event.
            if (!readMembers(known, event)) type.holder.clear(value);
            return;
        }
        default:
            throw CompactBinaryError("\"" + std::string(type.name) + "\" has no compact form");
    }
}
