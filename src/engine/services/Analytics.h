// Stands in for a service that counts what players do and sends them messages. Nothing leaves this machine: whoever
// listens hears what would be sent.
#pragma once
#include <map>
#include <variant>

#include "engine/core/Event.h"

struct AnalyticsParameter {
    std::string name;
    std::variant<std::string, std::int64_t> value;
    friend bool operator==(const AnalyticsParameter&, const AnalyticsParameter&) = default;
};

enum class ConsentType { AnalyticsStorage, AdStorage, AdUserData, AdPersonalisation };

struct AnalyticsOptions {
    std::string apiKey, appId, projectId, messageSenderId;
};

class Analytics {
public:
    enum class Status { Available, Unavailable };
    static Task<Status> CheckDependencies() { return Finished(Status::Available); }
    static void CreateApp(const AnalyticsOptions& options);
    static void DisposeApp();

    static void SetCollectionEnabled(bool isOn);
    static void SetConsent(ConsentType type, bool isGranted);
    static void SetUserId(const std::string& id);
    static void SetUserProperty(const std::string& name, const std::string& value);
    static void LogEvent(const std::string& name, std::vector<AnalyticsParameter> parameters = {});
    static Event<std::string, std::vector<AnalyticsParameter>> OnEvent;  // while collection is on

    struct State {
        bool hasApp = false, isCollecting = false;
        std::string userId;
        std::map<std::string, std::string> properties;
        std::map<ConsentType, bool> consents;
    };
    static const State& Current();
};

class PushMessages {
public:
    static Task<> RequestPermission(CancelToken token) { return Finished(); }
    static Task<std::string> FetchToken() { return Fetcher(); }

    // None: nobody can send any, unless a test sets its own.
    static inline std::function<Task<std::string>()> Fetcher = [] { return Finished(std::string()); };
};
