/*
 * Tests counted objects, variants, arrays and dates in the manner of COM. Bird and Fish report
 * their lifetime through a counter that belongs to the test, so a lost reference or a second
 * deletion shows as a wrong number. The helpers build variants for the tests. A variant with a
 * string, an object or an array owns it until VariantClear, so the order of copying, clearing and
 * looking again is what proves who owns what.
 */
#include "platform/kbase/KComObject.h"
#include "platform/kbase/SAFEARRAY.h"

#include <QDateTime>

#include <gtest/gtest.h>

#include <limits>

namespace {

class IAnimal : public IUnknown
{
public:
    static constexpr GUID iid{"{4770436A-5E29-4909-8F38-D8DB0BBB950E}"};
    virtual int legs() const = 0;
};

class ISinger : public IUnknown
{
public:
    // Written without braces and in lower case, unlike the identifier of IAnimal: both spellings
    // have to work at compile time.
    static constexpr GUID iid{"75c124de-6967-11ee-b1ae-af8368917f33"};
};

// Reaches IUnknown through both of its bases. The query must settle on one of the two, because
// callers compare IUnknown pointers to tell whether two interfaces belong to one object.
class Bird : public IAnimal, public ISinger
{
public:
    explicit Bird(int& alive)
        : m_alive(alive)
    {
        ++m_alive;
    }
    ~Bird() override { --m_alive; }
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IAnimal, ISinger>(this, identifier, object);
    }
    int legs() const override { return 2; }

private:
    int& m_alive;
};

// An object that derives from its reference count and passes itself to a function when it is deleted.
class Fish : public Jarvex_RefCountWarp<IAnimal>
{
public:
    explicit Fish(int& deaths)
        : m_deaths(deaths)
    {}
    ~Fish() override
    {
        // A counted pointer to the object comes and goes while its destructor runs. Letting go
        // must not start a second deletion, which would count another death.
        const kbase::xo_comptr<IAnimal> self(this);
        ++m_deaths;
    }
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IAnimal>(this, identifier, object);
    }
    int legs() const override { return 0; }

private:
    int& m_deaths;
};

// The string is allocated here and belongs to the variant, so whoever gets the variant has to
// clear it.
VARIANT text(const char* latin)
{
    VARIANT value;
    value.type = VT_BSTR;
    value.string = toBSTR(QString::fromLatin1(latin));
    return value;
}

// The type and the field must fit each other, as nothing compares them: VT_CY, for example, needs
// int64.
template<typename Value>
VARIANT number(VARTYPE type, Value VARIANT::*field, Value content)
{
    VARIANT value;
    value.type = type;
    value.*field = content;
    return value;
}

VARIANT whole(qint64 content)
{
    return number(VT_I8, &VARIANT::int64, content);
}

VARIANT real(double content)
{
    return number(VT_R8, &VARIANT::float64, content);
}

} // namespace

TEST(CrossingObjects, LiveAsLongAsSomebodyHoldsThem)
{
    int alive = 0;
    VARIANT value;
    {
        const kbase::xo_comptr<IAnimal> bird = kbase::create<Bird>(alive);
        const kbase::xo_comptr<ISinger> singer = bird.query<ISinger>();
        ASSERT_TRUE(singer);
        EXPECT_EQ(singer.query<IAnimal>()->legs(), 2);
        EXPECT_EQ(singer.query<IUnknown>().get(), bird.query<IUnknown>().get());

        // Starts as something other than null, to show that a failed query resets it. The
        // identifier differs from that of ISinger in the last digit.
        void* object = &alive;
        EXPECT_EQ(bird->QueryInterface(GUID("75c124de-6967-11ee-b1ae-af8368917f34"), &object), E_NOINTERFACE);
        EXPECT_EQ(object, nullptr);

        value.type = VT_UNKNOWN;
        // detach() gives its reference to the variant, which alone keeps the bird alive after this
        // block.
        value.object = bird.query<IUnknown>().detach();
    }
    EXPECT_EQ(alive, 1);
    VARIANT copy;
    // The copy takes a reference of its own, so clearing the first variant leaves the bird alive.
    ASSERT_EQ(VariantCopy(&copy, &value), S_OK);
    VariantClear(&value);
    EXPECT_EQ(alive, 1);
    VariantClear(&copy);
    EXPECT_EQ(alive, 0);

    int deaths = 0;
    EXPECT_EQ((new Fish(deaths))->Release(), 0u);
    EXPECT_EQ(deaths, 1);
}

TEST(CrossingObjects, VariantsBecomeOtherTypesOrStayAsTheyWere)
{
    const qint64 most = std::numeric_limits<qint64>::max();
    // Halves are rounded to the even neighbour: 2.5 gives 2 and -3.5 gives -4. The largest qint64,
    // 2^63 - 1, becomes 2^63 as a double, so a plain comparison with that limit would let
    // 9223372036854775808.0 pass. VT_CY counts ten-thousandths: 12500 is 1.25.
    const struct
    {
        const char* what;
        VARIANT source;
        VARTYPE type;
        HRESULT result;
        // What the variant reads as when it is turned into a string afterwards: the new value
        // after a success, the source after a failure. Null skips that step.
        const char* shown;
    } cases[] = {
        {"digits", text("12"), VT_I4, S_OK, "12"},
        {"letters", text("abc"), VT_I4, DISP_E_TYPEMISMATCH, "abc"},
        {"infinity isn't a number here", text("inf"), VT_R8, DISP_E_TYPEMISMATCH, "inf"},
        {"a whole number keeps all digits", text(" 9223372036854775807 "), VT_I8, S_OK,
         "9223372036854775807"},
        {"halves go to the even number", real(2.5), VT_I4, S_OK, "2"},
        {"negative halves, too", real(-3.5), VT_I4, S_OK, "-4"},
        {"too large", real(2147483648.0), VT_I4, DISP_E_OVERFLOW, "2147483648"},
        {"just too large for a double to tell", real(9223372036854775808.0), VT_I8, DISP_E_OVERFLOW,
         "9.22337203685478E+18"},
        {"no number", real(std::numeric_limits<double>::quiet_NaN()), VT_I8, DISP_E_OVERFLOW, "NAN"},
        {"the largest without sign", whole(most), VT_UI8, S_OK, "9223372036854775807"},
        {"negative without sign", whole(-1), VT_UI8, DISP_E_OVERFLOW, "-1"},
        {"one byte", whole(256), VT_UI1, DISP_E_OVERFLOW, "256"},
        {"true", text("True"), VT_BOOL, S_OK, "-1"},
        {"zero is false", text("0.0"), VT_BOOL, S_OK, "0"},
        {"money", number(VT_CY, &VARIANT::int64, qint64(12500)), VT_R8, S_OK, "1.25"},
        {"nothing is zero", VARIANT(), VT_I4, S_OK, "0"},
        {"no value at all", number(VT_NULL, &VARIANT::int32, 0), VT_I4, DISP_E_TYPEMISMATCH, nullptr},
    };
    for (const auto& c : cases) {
        VARIANT value = c.source;
        // Source and target are the same variant, so the old content must be read before it is
        // replaced, and must survive a failure.
        EXPECT_EQ(VariantChangeType(&value, &value, c.type), c.result) << c.what;
        EXPECT_EQ(value.type, c.result == S_OK ? c.type : c.source.type) << c.what;
        if (c.shown) {
            EXPECT_EQ(VariantChangeType(&value, &value, VT_BSTR), S_OK) << c.what;
            EXPECT_EQ(fromBSTR(value.string).toUpper(), QString(c.shown).toUpper()) << c.what;
        }
        VariantClear(&value);
    }
}

TEST(CrossingObjects, ConvertsReferencedVariants)
{
    VARIANT owner = text("7");
    VARIANT reference;
    reference.type = VT_BYREF | VT_VARIANT;
    reference.variant = &owner;
    VARIANT result;
    ASSERT_EQ(VariantChangeType(&result, &reference, VT_I4), S_OK);
    EXPECT_EQ(result.int32, 7);
    // Clearing a reference must not free what it points to; the owner still has its string.
    VariantClear(&reference);
    EXPECT_EQ(fromBSTR(owner.string), "7");

    // Above 32767, so reading it as a signed number would give -5536.
    quint16 small = 60'000;
    reference.type = VT_BYREF | VT_UI2;
    reference.pointer = &small;
    ASSERT_EQ(VariantChangeType(&result, &reference, VT_I8), S_OK);
    EXPECT_EQ(result.int64, 60'000);
    VariantClear(&owner);
}

TEST(CrossingObjects, ArraysOwnCopiesOfTheirElements)
{
    // The pairs are count and lowest index: rows 1 to 2, columns -1 to 1.
    SAFEARRAY* array = SafeArrayCreate({{2, 1}, {3, -1}});
    ASSERT_TRUE(array);
    // Bounds are stored with the last dimension first, so this is the number of columns.
    EXPECT_EQ(array->bounds[0].count, 3u);
    VARIANT word = text("word");
    for (qint32 row = 1; row <= 2; ++row) {
        for (qint32 column = -1; column <= 1; ++column) {
            const qint32 place[] = {row, column};
            VARIANT value = whole(row * 10 + column);
            ASSERT_EQ(SafeArrayPutElement(array, place, &value), S_OK);
        }
    }
    const qint32 last[] = {2, 1};
    // Replaces the number 21. The array keeps a copy, so the word can be cleared right away.
    ASSERT_EQ(SafeArrayPutElement(array, last, &word), S_OK);
    VariantClear(&word);
    for (const auto& outside : {std::pair{0, 0}, {3, 0}, {1, -2}, {1, 2}}) {
        const qint32 place[] = {outside.first, outside.second};
        EXPECT_EQ(SafeArrayGetElement(array, place, &word), DISP_E_BADINDEX);
    }

    VARIANT holder;
    holder.type = VT_ARRAY | VT_VARIANT;
    holder.array = array;
    VARIANT copy;
    ASSERT_EQ(VariantCopy(&copy, &holder), S_OK);
    // Destroys the first array. What is read below can only come from the elements of the copy.
    VariantClear(&holder);
    VARIANT element;
    ASSERT_EQ(SafeArrayGetElement(copy.array, last, &element), S_OK);
    EXPECT_EQ(fromBSTR(element.string), "word");
    VariantClear(&element);
    const qint32 first[] = {1, -1};
    ASSERT_EQ(SafeArrayGetElement(copy.array, first, &element), S_OK);
    EXPECT_EQ(element.int64, 9);
    VariantClear(&copy);

    // 65536 to the fourth power is 2^64, which wraps to 0 in 64 bits. Without an overflow check,
    // this would look like an empty array.
    EXPECT_FALSE(SafeArrayCreate({{65536, 0}, {65536, 0}, {65536, 0}, {65536, 0}}));
}

TEST(CrossingObjects, DatesAreDaysAndPartsOfDays)
{
    // The whole part counts days from 1899-12-30 and the fraction counts forward even if the
    // number is negative: -1.25 goes back one day to the 29th, then adds a quarter of a day,
    // 06:00.
    const struct
    {
        double days;
        const char* moment;
    } cases[] = {
        {25569.5, "1970-01-01T12:00:00Z"},
        {0, "1899-12-30T00:00:00Z"},
        {-1.25, "1899-12-29T06:00:00Z"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(fromVariantDate(c.days).toString(Qt::ISODate), c.moment) << c.days;
    EXPECT_FALSE(fromVariantDate(1e300).isValid());
}
