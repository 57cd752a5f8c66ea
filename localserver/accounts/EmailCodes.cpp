#include "localserver/accounts/EmailCodes.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "foundation/Regex.h"

using namespace std::chrono_literals;

static constexpr auto GoodFor = 15min;
static constexpr int MostWrongGuesses = 10;
static constexpr std::size_t MostEntries = 10'000;

static std::string KeyOf(std::string email) {
    std::ranges::transform(email, email.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return email;
}

bool EmailCodes::IsAddress(const std::string& text) {
    static const Regex address(R"(^[^\s\p{C}@]{1,64}@[^\s\p{C}@.]+(\.[^\s\p{C}@.]+)+$)");
    return text.size() <= 254 && address.IsMatch(text);
}

std::string EmailCodes::Issue(const std::string& email, const std::string& machine, DateTime now) {
    if (!_machines[machine].codes.Take(now)) return {};
    std::random_device source;  // the system's own
    const auto code = fmt::format("{:06}", std::uniform_int_distribution(0, 999'999)(source));
    _entries.insert_or_assign(KeyOf(email), Entry{code, now});
    if (_entries.size() > MostEntries)
        _entries.erase(std::ranges::min_element(_entries, {}, [](const auto& entry) { return entry.second.issuedAt; }));
    return code;
}

bool EmailCodes::IsRight(const std::string& email, const std::string& code, const std::string& machine, DateTime now) {
    const auto found = _entries.find(KeyOf(email));
    if (found == _entries.end()) return false;
    auto& entry = found->second;
    if (entry.wrongGuesses >= MostWrongGuesses || now - entry.issuedAt > GoodFor) return false;
    if (!_machines[machine].guesses.Take(now)) return false;
    if (entry.code == code) return true;
    ++entry.wrongGuesses;
    return false;
}

void EmailCodes::Forget(const std::string& email) { _entries.erase(KeyOf(email)); }
