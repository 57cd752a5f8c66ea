/*
 * Checks small value types, such as percentages, seconds, versions, ids, dates and colours: how
 * they are made, what becomes of input out of range, and how they compare and print. The tests
 * need no fixture and share no state. Near the end, five of the types are put into one Record that
 * goes through the content reader and writer, so both must agree on the written form.
 */
#include <gtest/gtest.h>

#include "engine/assets/Content.h"
#include "foundation/BeforeAfter.h"
#include "foundation/ColorHsv.h"
#include "foundation/D.h"
#include "foundation/DownloadProgress.h"
#include "foundation/EpochDateTime.h"
#include "foundation/Nybble.h"
#include "foundation/Percent.h"
#include "foundation/PosAndRot.h"
#include "foundation/Seconds.h"
#include "foundation/SemVer.h"
#include "foundation/Uuid.h"

namespace {

TEST(Percent, ComesFromRangesAndClampsOnlyWhenTold) {
    EXPECT_EQ(Percent::FromZeroToOne(0.5f).Value0To100(), 50);
    // Here NaN and infinity become zero, whereas OfTotal below keeps the infinity that a total of
    // zero gives.
    EXPECT_EQ(Percent::FromZeroToOneHundred(NAN), Percent::Zero);
    EXPECT_EQ(Percent::FromZeroToOneHundred(INFINITY), Percent::Zero);
    // 25 lies (25 - 10) / (20 - 10) = 1.5 of the way along the range, which is 150 percent unless
    // clamping is asked for. A range without length gives zero.
    EXPECT_EQ(Percent::Between(10, 20, 25).Value0To100(), 150);
    EXPECT_EQ(Percent::Between(10, 20, 25, true), Percent::OneHundred);
    EXPECT_EQ(Percent::Between(10, 10, 10), Percent::Zero);
    EXPECT_TRUE(std::isinf(Percent::OfTotal(1, 0).Value0To100()));
    auto over = Percent::FromZeroToOneHundred(130);
    // The clamp changes the object itself and also returns the result, so both are checked.
    EXPECT_EQ(over.ClampBetween0To100(), Percent::OneHundred);
    EXPECT_EQ(over, Percent::OneHundred);
    const auto ten = Percent::FromZeroToOneHundred(10), twenty = Percent::FromZeroToOneHundred(20);
    // A step of 25 is longer than the way of 10 and stops at the target. The next line goes
    // downwards with the same positive step.
    EXPECT_EQ(Percent::MoveTowards(ten, twenty, 25), twenty);
    EXPECT_FLOAT_EQ(Percent::MoveTowards(twenty, ten, 4).Value0To100(), 16);
    EXPECT_EQ(Percent::Lerp(Percent::Zero, Percent::OneHundred, 2), Percent::OneHundred);
    const auto half = Percent::FromZeroToOne(0.5f);
    // The numbers from 0 to 100 are multiplied as they are: 50 × 50 = 2500.
    EXPECT_EQ((half * half).Value0To100(), 2500);
}

TEST(Percent, NoNumberEqualsItselfAndComesFirst) {
    // 0 of 0 is not a number. Unlike a plain float it equals itself, and CompareTo puts it before
    // zero, so sorting has a definite order even though < and >= are both false.
    const auto none = Percent::OfTotal(0, 0);
    EXPECT_EQ(none, none);
    EXPECT_FALSE(none < none || none >= none);
    EXPECT_EQ(none.CompareTo(Percent::Zero), -1);
    EXPECT_EQ(none.CompareTo(none), 0);
    EXPECT_EQ(Percent::Zero.CompareTo(none), 1);
}

TEST(Seconds, ConvertBothWays) {
    // Rounds to the nearest millisecond, with halves away from zero. 0.0625 is exact in binary, so
    // 62.5 ms is a true half and becomes 63, or -63 below zero.
    const std::pair<float, int> cases[] = {{0.0006f, 1}, {0.0004f, 0}, {1.25f, 1250}, {0.0625f, 63}, {-0.0625f, -63}};
    for (const auto& [seconds, milliseconds] : cases)
        EXPECT_EQ(Seconds(seconds).ToTimeSpan(), std::chrono::milliseconds(milliseconds));
    EXPECT_EQ(Seconds(std::chrono::milliseconds(1500)), Seconds(1.5f));
    EXPECT_TRUE(Seconds::One > 0 && Seconds::One + Seconds::One == Seconds(2));
}

TEST(Values, ReadWellInEveryCulture) {
    Percent share;
    share.SetValue0To100(1234.56f);
    EXPECT_EQ(share.ToString(), "1,234.6%");
    EXPECT_EQ(share.ToString("N1", Culture("de-DE")), "1.234,6%");
    // Polish groups thousands with a no-break space, so an ordinary space would not match.
    EXPECT_EQ(share.ToString("N1", Culture("pl-PL")), "1\u00A0234,6%");
    EXPECT_EQ(Seconds(2.5f).ToString(), "2.5 seconds");
    EXPECT_EQ(ColorHsv(Colour{1, 0, 0}).ToString(), "HSVA(0.000, 1.000, 1.000, 1.000)");
}

TEST(SemVer, ReadsTwoToFourNumbers) {
    // A missing third number counts as 0 and a fourth is read but dropped. Other shapes give 0.0.0
    // as a whole, as does 2147483648, which is one more than a 32-bit int holds.
    const std::pair<const char*, const char*> cases[] = {
        {"1.2", "1.2.0"},    {"1.2.3", "1.2.3"},     {"1.2.3.4", "1.2.3"}, {"1", "0.0.0"},   {"", "0.0.0"},
        {"1.-2.0", "0.0.0"}, {"1.2.3.4.5", "0.0.0"}, {"1.2.", "0.0.0"},    {"a.b", "0.0.0"}, {"1.2147483648", "0.0.0"},
    };
    for (const auto& [text, wanted] : cases) EXPECT_EQ(SemVer(text).ToString(), wanted) << text;
    // Parts compare as numbers. As text, "1.10.0" would come before "1.9.9".
    EXPECT_GT(SemVer("1.10.0"), SemVer("1.9.9"));
    EXPECT_GT(SemVer("2.0.0"), SemVer("1.99.99"));
}

TEST(Uuid, RandomOnesHaveTheStandardForm) {
    const auto id = Uuid::Random();
    EXPECT_EQ(id.Id().size(), 36u);
    // Index 14 is the first digit of the third group, after 8 + 1 + 4 + 1 characters, and holds
    // the version of the id.
    EXPECT_EQ(id.Id()[14], '4');
    EXPECT_NE(id, Uuid::Random());
    EXPECT_NE(Uuid("a"), Uuid("A"));
    EXPECT_TRUE(Uuid::IsNullOrEmpty({}));
}

TEST(EpochDateTime, KeepsWhatItWasGiven) {
    using namespace std::chrono;
    const EpochDateTime date = DateTime(milliseconds(1900));
    // 1900 ms is 1.9 s, and the fraction is cut off, not rounded.
    EXPECT_EQ(date.AsUnixTimestamp(), 1);
    EXPECT_TRUE(date.IsSet());
    EpochDateTime late = DateTime(sys_days(2026y / 3 / 1) + 23h + 59min + 59s);
    late.RoundToNearestHour();
    // Both steps go down: 23:59:59 becomes 23:00, and then 00:00 of the same day.
    EXPECT_EQ(late, DateTime(sys_days(2026y / 3 / 1) + 23h));
    late.RoundToNearestDay();
    EXPECT_EQ(late, DateTime(sys_days(2026y / 3 / 1)));
}

TEST(Nybble, TwoShareAByte) {
    // The first number takes the low four bits and the second the high ones: 3 + 10 × 16 = 163.
    EXPECT_EQ(Nybble::PackIntoByte(3, 10), 163);
    EXPECT_EQ(Nybble::UnpackFromByte(163), std::pair(Nybble(3), Nybble(10)));
    EXPECT_THROW(Nybble(-1), std::overflow_error);
    EXPECT_THROW(Nybble(10) += 10, std::overflow_error);
    EXPECT_EQ(Nybble(5 + 256), 5);
    // The result is the difference 2 - 9, so callers should look only at its sign.
    EXPECT_EQ(Nybble(2).CompareTo(9), -7);
}

TEST(ColorHsv, TurnsTheHueRound) {
    // The last colour is a grey, which has no hue of its own, and the third has an alpha that must
    // survive the way there and back.
    const Colour colours[] = {{1, 0, 0}, {0, 1, 0.5f}, {0.2f, 0.3f, 0.9f, 0.4f}, {0.5f, 0.5f, 0.5f}};
    for (const auto& colour : colours) {
        const Colour back = ColorHsv(colour);
        EXPECT_NEAR(glm::distance(back.ToVec4(), colour.ToVec4()), 0, 1e-6f);
    }
    // The hue goes round, so 0.9 + 0.25 = 1.15 becomes 0.15. The saturation does not: 0.8 + 0.5 is
    // held at 1.
    const auto turned = ColorHsv(0.9f, 0.8f, 1).OffsetBy({0.25f, 0.5f});
    EXPECT_NEAR(turned.h, 0.15f, 1e-6f);
    EXPECT_EQ(turned.s, 1);
}

TEST(SmallRecords, SayWhatChanged) {
    EXPECT_TRUE((IntBeforeAfter{3, 7}.Changed()));
    EXPECT_EQ((IntBeforeAfter{3, 7}.Delta()), 4);
    EXPECT_EQ(DownloadProgress(50, 200).Percent.Value0To100(), 25);
    EXPECT_EQ(DownloadDetails{1048576}.ToString(), "DownloadSizeBytes: 1048576");
}

struct Record {
    Percent Share;
    Seconds Time;
    SemVer Version;
    Uuid Id;
    EpochDateTime Start;
    FIELDS(Record, Share, Time, Version, Id, Start)
};

TEST(Values, StandInContentAsPeopleWriteThem) {
    Record record;
    const auto* text =
        R"({"Share": 40.0, "Time": 1.5, "Version": "1.2.0", "Id": "a-b", "Start": "2026-03-01T18:00:00Z"})";
    ContentInput().Read(record, ParseJson(text));
    EXPECT_EQ(record.Share.Value0To100(), 40);
    EXPECT_EQ(record.Time, 1.5f);
    EXPECT_TRUE(record.Start.IsSet());
    // The failed read must leave the record as it was, because the next line still compares it
    // with the first text.
    EXPECT_THROW(ContentInput().Read(record, ParseJson(R"({"Start": "soon"})")), JsonShapeError);
    // Both sides are parsed, so spacing does not count, but each value must be written in the form
    // in which it was read.
    EXPECT_EQ(ParseJson(ToJson(record, ContentStyle::Instance())), ParseJson(text));
}

}  // namespace
