// Objects to JSON and back, the one way in and out: everything follows JsonConfigurator.
//
// Reading throws JsonSyntaxError for what is no JSON, JsonShapeError for what does not fit the type, GzipError and
// std::invalid_argument for damaged gzip and base64. Any of it may run on any thread.
#pragma once
#include <span>

#include "engine/core/Task.h"
#include "engine/data/Json.h"
#include "gamedata/json/StringCompressionUtility.h"

class JsonSerialisation {
public:
    using Bytes = std::vector<std::uint8_t>;
    static constexpr std::size_t LargestDocument = StringCompressionUtility::LargestText;

    template<class T>
    static std::string Serialise(const T& object, bool prettyPrint = false, bool includeDefaultValues = true) {
        return Serialise(TableOf<T>(), &object, prettyPrint, includeDefaultValues);
    }
    template<class T>
    static T Deserialize(std::string_view jsonData) {
        T object{};
        Deserialize(TableOf<T>(), &object, jsonData);
        return object;
    }

    // Gzip of a byte order mark and compact JSON: race ghosts and other large payloads.
    template<class T>
    static Bytes SerialiseGzip(const T& object) {
        return SerialiseGzip(TableOf<T>(), &object);
    }
    template<class T>
    static std::string SerialiseGzipBase64(const T& object) {
        return EncodeBase64(SerialiseGzip(object));
    }
    template<class T>
    static T DeserialiseGzip(std::span<const std::uint8_t> compressedData, std::size_t limit = LargestDocument) {
        T object{};
        DeserialiseGzip(TableOf<T>(), &object, compressedData, limit);
        return object;
    }
    template<class T>
    static T DeserialiseGzipBase64(std::string_view base64) {
        return DeserialiseGzip<T>(DecodeBase64(base64));
    }

    // The same on a worker thread. An object given by pointer must stay as it is until the task ends.
    template<class T>
    static Task<Bytes> BackgroundSerialiseGzip(const T* object) {
        return OnWorker([object] { return SerialiseGzip(*object); });
    }
    template<class T>
    static Task<std::string> BackgroundSerialiseGzipBase64(const T* object) {
        return OnWorker([object] { return SerialiseGzipBase64(*object); });
    }
    template<class T>
    static Task<T> BackgroundDeserialiseGzip(Bytes compressedData) {
        return OnWorker([data = std::move(compressedData)] { return DeserialiseGzip<T>(data); });
    }
    template<class T>
    static Task<T> BackgroundDeserialiseGzipBase64(std::string base64) {
        return OnWorker([text = std::move(base64)] { return DeserialiseGzipBase64<T>(text); });
    }

    // A deep copy of what travels in JSON. Lists that a constructor fills get the copied entries behind their own.
    template<class T>
    static T Clone(const T& data) {
        return Deserialize<T>(Serialise(data));
    }

    // For types that are known at run time only.
    static void Deserialize(const TypeTable& type, void* object, std::string_view jsonData);

private:
    static std::string Serialise(const TypeTable& type, const void* object, bool prettyPrint, bool includeDefaults);
    static Bytes SerialiseGzip(const TypeTable& type, const void* object);
    static void DeserialiseGzip(const TypeTable& type, void* object, std::span<const std::uint8_t> data,
                                std::size_t limit);
    static std::string EncodeBase64(const Bytes& bytes);
    static Bytes DecodeBase64(std::string_view text);
};
