/*
 * Checks the Base64 and C64 functions against fixed answers. The Base64 helpers size their buffers
 * with the codec's own size functions and fill them with a character outside its alphabet, which
 * would show up if it weren't overwritten.
 */
#include "runtime/TextCodecs.h"

#include <QByteArray>

namespace {

std::string encoded(const std::string& bytes)
{
    std::string text(base64EncodedSize(bytes.size()), '-');
    EXPECT_EQ(base64Encode(bytes.data(), bytes.size(), &text[0]), text.size());
    return text;
}

std::string decoded(const std::string& text)
{
    std::string bytes(base64DecodedSize(text.size()), '-');
    // Refused text decodes to length 0, so it gives an empty string here, just as empty text does.
    bytes.resize(base64Decode(text.data(), text.size(), &bytes[0]));
    return bytes;
}

std::string c64(const std::string& bytes)
{
    // Starts with three characters of rubbish, which must be gone from the result even for empty
    // input.
    std::vector<unsigned char> text(3, '?');
    c64EncodeToBuffer(bytes.data(), bytes.size(), text);
    return std::string(text.begin(), text.end());
}

} // namespace

TEST(TextCodecs, Base64GivesTheStandardsAnswersBothWays)
{
    const std::pair<const char*, const char*> answers[] = {
        {"", ""},
        {"f", "Zg=="},
        {"fo", "Zm8="},
        {"foo", "Zm9v"},
        {"foob", "Zm9vYg=="},
        {"fooba", "Zm9vYmE="},
        {"foobar", "Zm9vYmFy"},
        {"\xfb\xff\xbf", "+/+/"},
    };
    for (const auto& [bytes, text] : answers) {
        EXPECT_EQ(encoded(bytes), text);
        EXPECT_EQ(decoded(text), bytes);
    }
    EXPECT_EQ(decoded("Zm9vYg"), "foob") << "padding may be missing";
}

TEST(TextCodecs, Base64RefusesWhatIsNotItsText)
{
    for (const char* text : {"Zm9v\nZm9v", "Zm-v", "Zm9vZ", "=", "Zm 9", "\xe4\xe4\xe4\xe4", "Zm=v"})
        EXPECT_EQ(decoded(text), "") << text;
    EXPECT_EQ(base64Decode(nullptr, 4, nullptr), 0u);
}

TEST(TextCodecs, C64WritesTheLowestBitsFirst)
{
    EXPECT_EQ(c64("abc"), "X9sO");
    // The lowest six bits of 0x61 are 33, written as X, and the two bits left over are 1. No
    // padding follows.
    EXPECT_EQ(c64("a"), "X1");
    EXPECT_EQ(c64(""), "");
    EXPECT_EQ(c64(std::string(3, '\0')), "0000");
    EXPECT_EQ(c64("\xff\xff\xff"), "____");
    EXPECT_EQ(c64("\xff\xff"), "__F");
}
