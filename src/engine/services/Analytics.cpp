/*
 * Keeps consents, user id and properties in one state in memory, which Current shows, and passes
 * logged events to the listeners of OnEvent while collection is on.
 */
#include "engine/services/Analytics.h"

Event<std::string, std::vector<AnalyticsParameter>> Analytics::OnEvent;

static Analytics::State& TheState() {
    // Not freed, so it outlasts other statics at the program's end.
    static auto& state = *new Analytics::State;
    return state;
}
const Analytics::State& Analytics::Current() { return TheState(); }

void Analytics::CreateApp(const AnalyticsOptions&) { TheState().hasApp = true; }
// Turns collection off too; listeners of OnEvent stay.
void Analytics::DisposeApp() { TheState() = {}; }
void Analytics::SetCollectionEnabled(bool isOn) { TheState().isCollecting = isOn; }
void Analytics::SetConsent(ConsentType type, bool isGranted) { TheState().consents[type] = isGranted; }
void Analytics::SetUserId(const std::string& id) { TheState().userId = id; }
void Analytics::SetUserProperty(const std::string& name, const std::string& value) {
    TheState().properties[name] = value;
}
void Analytics::LogEvent(const std::string& name, std::vector<AnalyticsParameter> parameters) {
    if (TheState().isCollecting) OnEvent.Raise(name, std::move(parameters));
}
