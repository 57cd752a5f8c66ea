/*
 * Does the arithmetic, comparison and text of currency amounts. Changes to a single currency go
 * through EntryOf, which finds or creates its entry and so keeps one entry for each currency,
 * while the queries read a missing one as 0 and add nothing. Sums and differences wrap, whereas
 * scaled amounts are rounded and held within the range of the integer. Around reading and writing,
 * the entries pass through a second list that has the form of the document.
 */
#include "gamedata/currency/Currency.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <stdexcept>

#include "foundation/Culture.h"

DESCRIBE(CurrencyBundle);

// Amounts wrap round like any whole number.
static std::int32_t Sum(std::int32_t a, std::int32_t b) { return std::int32_t(std::uint32_t(a) + std::uint32_t(b)); }
// Goes through unsigned numbers because signed overflow is undefined in C++.
static std::int32_t Difference(std::int32_t a, std::int32_t b) {
    return std::int32_t(std::uint32_t(a) - std::uint32_t(b));
}
static std::int32_t Round(float amount) {
    using Limits = std::numeric_limits<std::int32_t>;
    // Works in double, which holds both integer limits exactly, as float does not. Dividing a
    // bundle by 0 makes the factor infinite: an amount of 5 ends at the upper limit, and 0 becomes
    // NaN and then 0.
    const double rounded = std::nearbyint(double(amount));
    return std::isnan(rounded) ? 0 : std::int32_t(std::clamp(rounded, double(Limits::min()), double(Limits::max())));
}

CurrencyBundlePart::CurrencyBundlePart(Ref<::CurrencyDefinition> currency, std::int32_t amount)
    : CurrencyDefinition(currency), Amount(amount) {}

CurrencyBundle CurrencyBundlePart::AsBundle() const {
    CurrencyBundle bundle;
    bundle.Add(*this);
    return bundle;
}

std::string CurrencyBundlePart::ToString() const {
    return CurrencyDefinition ? CurrencyDefinition->FormatAmount(Amount) : fmt::format("{}x [Null]", Amount);
}

// Creates an entry of 0 for a currency not yet held, so even adding 0 leaves an entry behind. The
// reference holds only until the list next grows or loses entries.
std::int32_t& CurrencyBundle::EntryOf(const Ref<CurrencyDefinition>& currency) {
    if (!currency) throw std::invalid_argument("An amount of money has no currency");
    const auto found = std::ranges::find(_activeContents, currency, &CurrencyBundlePart::CurrencyDefinition);
    return found == _activeContents.end() ? _activeContents.emplace_back(currency).Amount : found->Amount;
}

void CurrencyBundle::Add(const CurrencyBundlePart& part) {
    auto& amount = EntryOf(part.CurrencyDefinition);
    amount = Sum(amount, part.Amount);
}
void CurrencyBundle::Add(const CurrencyBundle& bundle) {
    // Goes through a copy, so that a bundle can be added to itself without the loop reading what
    // it changes.
    for (const auto& part : std::vector(bundle._activeContents)) Add(part);
}
void CurrencyBundle::Subtract(const CurrencyBundlePart& part, bool allowLessThanZero) {
    auto& amount = EntryOf(part.CurrencyDefinition);
    amount = Difference(amount, part.Amount);
    // 3 less 5 leaves -2, or 0 where debts are not allowed. The entry stays in either case.
    if (amount < 0 && !allowLessThanZero) amount = 0;
}
void CurrencyBundle::Subtract(const CurrencyBundle& bundle) {
    // Uses the default of the single subtraction, so amounts may fall below 0.
    for (const auto& part : std::vector(bundle._activeContents)) Subtract(part);
}
void CurrencyBundle::Set(const CurrencyBundlePart& part) { EntryOf(part.CurrencyDefinition) = part.Amount; }

void CurrencyBundle::Multiply(float factor) {
    for (auto& part : _activeContents) part.Amount = Round(float(part.Amount) * factor);
}
void CurrencyBundle::Multiply(const Ref<CurrencyDefinition>& currency, float factor) {
    // A currency not yet held gains an entry of 0 here, unlike in the Multiply for the whole
    // bundle.
    auto& amount = EntryOf(currency);
    amount = Round(float(amount) * factor);
}

// Returns a copy, so changing the result leaves the bundle as it was.
CurrencyBundlePart CurrencyBundle::GetPart(const Ref<CurrencyDefinition>& currency) const {
    if (!currency) throw std::invalid_argument("An amount of money has no currency");
    const auto found = std::ranges::find(_activeContents, currency, &CurrencyBundlePart::CurrencyDefinition);
    return found == _activeContents.end() ? CurrencyBundlePart(currency) : *found;
}
bool CurrencyBundle::HasPart(const Ref<CurrencyDefinition>& currency) const {
    return std::ranges::find(_activeContents, currency, &CurrencyBundlePart::CurrencyDefinition) !=
           _activeContents.end();
}
// Only the other's currencies are compared, so an empty price is always covered.
bool CurrencyBundle::HasAsMuchOrMoreThan(const CurrencyBundle& other) const {
    return std::ranges::all_of(other,
                               [&](const auto& part) { return AmountOf(part.CurrencyDefinition) >= part.Amount; });
}
CurrencyBundle CurrencyBundle::CalculateShortfall(const CurrencyBundle& other) const {
    CurrencyBundle shortfall;
    for (const auto& part : other) {
        const auto missing = Difference(part.Amount, AmountOf(part.CurrencyDefinition));
        // Currencies that suffice get no entry: 300 cash and 5 credits against a price of 600 and
        // 2 lack just 300 cash.
        if (missing >= 1) shortfall.Add({part.CurrencyDefinition, missing});
    }
    return shortfall;
}
bool CurrencyBundle::HasSameContents(const CurrencyBundle& other) const {
    const auto holds = [](const CurrencyBundle& bundle, const CurrencyBundle& parts) {
        return std::ranges::all_of(
            parts, [&](const auto& part) { return bundle.AmountOf(part.CurrencyDefinition) == part.Amount; });
    };
    // Checked both ways, since either bundle may hold a currency that the other lacks. An entry of
    // 0 equals a missing one.
    return holds(*this, other) && holds(other, *this);
}
bool CurrencyBundle::IsEmptyOrZero() const {
    return std::ranges::all_of(_activeContents, [](const auto& part) { return part.Amount == 0; });
}
void CurrencyBundle::ClearEmptyParts() {
    std::erase_if(_activeContents, [](const auto& part) { return part.Amount == 0; });
}
void CurrencyBundle::ClearNegativeParts() {
    std::erase_if(_activeContents, [](const auto& part) { return part.Amount < 0; });
}

CurrencyBundle CurrencyBundle::Lerp(const CurrencyBundle& from, const CurrencyBundle& to, float t) {
    CurrencyBundle result;
    const auto add = [&](const Ref<CurrencyDefinition>& currency) {
        // A currency in both bundles is handled once, and those of the starting bundle come first.
        if (result.HasPart(currency)) return;
        const auto a = float(from.AmountOf(currency));
        const auto b = float(to.AmountOf(currency));
        const float way = (a + (b - a) * std::clamp(t, 0.0f, 1.0f)) - a;
        // From 100 to 110, t = 0.05 would move by 0.5, so it moves by 1 to 101; t = 0.25 gives
        // 102.5, rounded to 102. Even t = 0 moves by 1, and a step that reaches the target yields
        // the target itself.
        const float step = std::max(1.0f, std::abs(way));
        result.Add({currency, Round(std::abs(b - a) <= step ? b : a + std::copysign(step, b - a))});
    };
    for (const auto& part : from) add(part.CurrencyDefinition);
    for (const auto& part : to) add(part.CurrencyDefinition);
    return result;
}

std::string CurrencyBundle::ToString(bool emptyIsFree) const {
    if (emptyIsFree && IsEmptyOrZero()) return "Free";
    // Entries of 0 are still listed, so this text appears only where there is no entry at all.
    if (_activeContents.empty()) return "No Currency";
    return fmt::format("{}", fmt::join(_activeContents, ", "));
}

// Fills the list that FIELDS names and leaves the active entries, zeros included, untouched.
void CurrencyBundle::BeforeWrite() const {
    _contents = _activeContents;
    std::erase_if(_contents, [](const auto& part) { return part.Amount == 0; });
}
void CurrencyBundle::AfterRead() {
    _activeContents.clear();
    // Add merges a currency that is listed twice. Entries without a currency must be skipped, as
    // EntryOf throws on them.
    for (const auto& part : std::exchange(_contents, {}))
        if (part.CurrencyDefinition) Add(part);  // a newer server may know others
}

std::string CurrencyDefinition::FormatAmount(std::int32_t amount) const {
    return fmt::format("{}x [{}]", Culture::Current().FormatNumber(amount, "N0"), TextIcon);
}
