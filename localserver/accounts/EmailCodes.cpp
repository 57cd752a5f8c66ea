#include "localserver/accounts/EmailCodes.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "foundation/Regex.h"

using namespace std::chrono_literals;

static constexpr auto GoodFor = 15min, GuessesCountFor = 60min;
static constexpr int MostWrongCodes = 10;
static constexpr std::size_t MostEntries = 10'000;

static std::string KeyOf(std::string email) {
    std::ranges::transform(email, email.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return email;
}

bool EmailCodes::IsAddress(const std::string& text) {
    static const Regex address(R"(^[^\s\p{C}@]{1,64}@[^\s\p{C}@.]+(\.[^\s\p{C}@.]+)+$)");
    return text.size() <= 254 && address.IsMatch(text);
}

std::string EmailCodes::Issue(const std::string& email, DateTime now) {
    std::erase_if(_entries, [&](const auto& entry) { return now - entry.second.firstIssuedAt > GuessesCountFor; });
    const auto key = KeyOf(email);
    if (_entries.size() >= MostEntries && !_entries.contains(key)) return {};
    auto& entry = _entries.try_emplace(key, Entry{{}, now, now}).first->second;
    if (entry.wrongCodes >= MostWrongCodes) return {};
    std::random_device source;  // the system's own
    entry.code = fmt::format("{:06}", std::uniform_int_distribution(0, 999'999)(source));
    entry.issuedAt = now;
    return entry.code;
}

bool EmailCodes::IsRight(const std::string& email, const std::string& code, DateTime now) {
    const auto found = _entries.find(KeyOf(email));
    if (found == _entries.end()) return false;
    auto& entry = found->second;
    if (entry.wrongCodes >= MostWrongCodes || now - entry.issuedAt > GoodFor) return false;
    if (entry.code == code) return true;
    ++entry.wrongCodes;
    return false;
}

void EmailCodes::Forget(const std::string& email) { _entries.erase(KeyOf(email)); }
