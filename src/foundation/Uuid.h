// Identifiers of the server's records, held as their text.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/ValueType.h"

// An id of one kind: ids of different kinds don't mix.
template<class Kind>
class TextId {
public:
    TextId() = default;
    TextId(std::string id) : _id(std::move(id)) {}
    TextId(std::string_view id) : _id(id) {}
    TextId(const char* id) : _id(id) {}

    const std::string& Id() const { return _id; }
    const std::string& ToString() const { return _id; }
    operator const std::string&() const { return _id; }

    friend bool operator==(const TextId&, const TextId&) = default;
    std::size_t GetHashCode() const { return std::hash<std::string>{}(_id); }

    FIELDS(TextId, _id)

private:
    std::string _id;
};

class Uuid : public TextId<Uuid> {
public:
    using TextId::TextId;
    static Uuid Random();
    static bool IsNullOrEmpty(const Uuid& id) { return id.Id().empty(); }
};

class MongoDbObjectId : public TextId<MongoDbObjectId> {
public:
    using TextId::TextId;
};
