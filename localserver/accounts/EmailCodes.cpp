#include "localserver/accounts/EmailCodes.h"

#include <fmt/format.h>

#include <algorithm>
#include <random>

#include "foundation/Regex.h"

using namespace std::chrono_literals;

static constexpr auto GoodFor = 15min;
static constexpr int MostWrongGuesses = 10;
static constexpr std::size_t MostMachines = 20;  // that hold a code for one address
static constexpr std::size_t MostAddresses = 10'000;

static std::string KeyOf(std::string email) {
    std::ranges::transform(email, email.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return email;
}

bool EmailCodes::IsAddress(const std::string& text) {
    static const Regex address(R"(^[^\s\p{C}@]{1,64}@[^\s\p{C}@.]+(\.[^\s\p{C}@.]+)+$)");
    return text.size() <= 254 && address.IsMatch(text);
}

std::string EmailCodes::Issue(const std::string& email, const std::string& machine, DateTime now) {
    if (!_codes.Of(machine).Take(now)) return {};
    const auto key = KeyOf(email);
    if (_addresses.size() == MostAddresses && !_addresses.contains(key))
        _addresses.erase(std::ranges::min_element(_addresses, {}, [](const auto& one) { return one.second.askedAt; }));
    auto& address = _addresses[key];
    address.askedAt = now;
    std::erase_if(address.codes, [&](const auto& one) { return now - one.second.issuedAt > GoodFor; });
    const bool hasPlace = address.codes.size() < MostMachines || address.codes.contains(machine);
    if (!hasPlace || !address.wrongGuesses.Has(now)) return {};
    std::random_device source;  // the system's own
    const auto digits = fmt::format("{:06}", std::uniform_int_distribution(0, 999'999)(source));
    address.codes.insert_or_assign(machine, Code{digits, now});
    return digits;
}

bool EmailCodes::IsRight(const std::string& email, const std::string& digits, const std::string& machine,
                         DateTime now) {
    const auto address = _addresses.find(KeyOf(email));
    if (address == _addresses.end()) return false;
    const auto found = address->second.codes.find(machine);
    if (found == address->second.codes.end()) return false;
    auto& code = found->second;
    auto& wrongGuesses = _wrongGuesses.Of(machine);
    if (now - code.issuedAt > GoodFor || code.wrongGuesses >= MostWrongGuesses || !wrongGuesses.Has(now)) return false;
    if (code.digits == digits) return true;
    ++code.wrongGuesses;
    wrongGuesses.Charge(now);
    address->second.wrongGuesses.Charge(now);
    return false;
}

void EmailCodes::Forget(const std::string& email, const std::string& machine) {
    if (const auto address = _addresses.find(KeyOf(email)); address != _addresses.end())
        address->second.codes.erase(machine);
}
