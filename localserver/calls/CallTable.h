// The calls that the server answers. Each is registered with the operation that both sides know:
//
//   table.Add(Operations::SetCarAsActive, [](Caller& caller, const Operations::Car& car) { ... });
//
// The handler gets the places of the path, then the body; definitions that don't exist never reach it. A handler that
// takes a Visitor answers anybody, one that takes a Caller only who brings a valid token. It may return its response,
// or nothing where there is nothing to say: what it changed of the player's progress is added by itself.
//
// Games repeat calls whose answers were lost. A call that changes something carries an id: a second one with the same
// id does nothing and gets the same answer, with the progress of now.
#pragma once
#include "backend/wire/Operations.h"
#include "localserver/calls/Callers.h"
#include "localserver/calls/Failures.h"

class CallTable {
public:
    explicit CallTable(Service& service) : _service(service) {}

    template<class TResponse, class... TPlaces, class TBody, class THandler>
    void Add(const Operation<TResponse(TPlaces...), TBody>& operation, THandler handler) {
        using Called = Operation<TResponse(TPlaces...), TBody>;
        constexpr bool isForAnybody = Takes<THandler, Visitor, Called::HasBody, TBody, TPlaces...>;
        using Who = std::conditional_t<isForAnybody, Visitor, Caller>;
        Entry entry{operation.verb, Split(operation.path), operation.path, !isForAnybody, {}, Repeat<TResponse>};
        entry.run = [handler = std::move(handler)](Visitor& visitor, const std::vector<std::string>& places) {
            const auto call = [&]<std::size_t... I>(std::index_sequence<I...>) {
                auto& who = static_cast<Who&>(visitor);
                if constexpr (Called::HasBody)
                    return Finish<TResponse>(who, handler, ReadPlace<TPlaces>(places[I])...,
                                             ReadBody<TBody>(visitor.http.body));
                else
                    return Finish<TResponse>(who, handler, ReadPlace<TPlaces>(places[I])...);
            };
            return call(std::index_sequence_for<TPlaces...>{});
        };
        _entries.push_back(std::move(entry));
    }

    HttpAnswer Answer(const HttpCall& call);

private:
    struct Answered {
        std::string text, kept;  // what is kept for a second time leaves out the progress
    };
    struct Entry {
        HttpVerb verb;
        std::vector<std::string_view> segments;
        std::string_view path;
        bool needsToken;
        std::function<Answered(Visitor&, const std::vector<std::string>& places)> run;
        std::string (*repeat)(std::string kept, const Progress& progress);
    };

    template<class THandler, class Who, bool HasBody, class TBody, class... TPlaces>
    static constexpr bool Takes = HasBody ? std::is_invocable_v<THandler, Who&, TPlaces..., TBody>
                                          : std::is_invocable_v<THandler, Who&, TPlaces...>;

    template<class TResponse>
    static constexpr bool TellsProgress = std::is_base_of_v<GameDataUpdateResponse, TResponse>;
    template<class TResponse, class Who, class... Arguments>
    static Answered Finish(Who& who, const auto& handler, Arguments&&... arguments) {
        TResponse response;
        if constexpr (std::is_void_v<decltype(handler(who, std::forward<Arguments>(arguments)...))>)
            handler(who, std::forward<Arguments>(arguments)...);
        else
            response = handler(who, std::forward<Arguments>(arguments)...);
        auto text = JsonSerialisation::Serialise(response);
        if constexpr (TellsProgress<TResponse>) {
            static_assert(std::is_same_v<Who, Caller>);
            response.GameDataUpdate = who.progress.Update();
            return {JsonSerialisation::Serialise(response), std::move(text)};
        } else {
            return {text, text};
        }
    }
    template<class TResponse>
    static std::string Repeat(std::string kept, const Progress& progress) {
        if constexpr (TellsProgress<TResponse>) {
            auto response = JsonSerialisation::Deserialize<TResponse>(kept);
            response.GameDataUpdate = progress.Everything();
            return JsonSerialisation::Serialise(response);
        } else {
            return kept;
        }
    }

    template<class T>
    struct Target;
    template<class T>
    struct Target<Ref<T>> {
        using Type = T;
    };
    template<class T>
    static T ReadPlace(const std::string& text) {
        if constexpr (requires { typename Target<T>::Type; }) {
            auto* found = dynamic_cast<typename Target<T>::Type*>(GameDatabase::Lookup(text));
            if (!found) NotThere(text);
            return found;
        } else if constexpr (std::is_enum_v<T>) {
            for (const auto& [name, value] : EnumNamesOf(T{}))
                if (name == text) return T(value);
            NotThere(text);
        } else {
            return T(text);
        }
    }
    template<class T>
    static T ReadBody(const std::string& body) {
        T read{};
        ReadBody(TableOf<T>(), &read, body);
        return read;
    }
    static void ReadBody(const TypeTable& type, void* value, const std::string& body);
    [[noreturn]] static void NotThere(const std::string& text);

    static std::vector<std::string_view> Split(std::string_view path);
    const Entry* Find(std::string_view method, const std::vector<std::string_view>& segments) const;
    std::string Run(const Entry& entry, const HttpCall& call, const std::vector<std::string>& places);
    std::string RunForPlayer(const Entry& entry, Visitor visitor, const std::vector<std::string>& places,
                             const std::string& id);

    Service& _service;
    std::vector<Entry> _entries;
};
