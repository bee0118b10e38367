/*
 * Checks the MD5 and SHA-1 functions against known answers and against Qt, in one call, in pieces
 * and for files. The two text functions differ in their order of arguments, in letter case and in
 * character type: MD5 gives lower case in wide characters, SHA-1 upper case in narrow ones. The
 * helpers md5Of() and sha1Of() bring both to std::string.
 */
#include "runtime/ciphers/Digests.h"
#include "support/Files.h"

#include <QCryptographicHash>
#include <QTemporaryDir>

namespace {

std::string md5Of(const std::string& text)
{
    // 32 digits and the closing zero. The SHA-1 buffer below has 40 and one.
    wchar_t digest[33];
    EXPECT_TRUE(md5HexDigest(text.c_str(), digest, int(text.size())));
    return QString::fromWCharArray(digest).toStdString();
}

std::string sha1Of(const std::string& text)
{
    char digest[41];
    EXPECT_TRUE(sha1HexDigest(text.data(), std::uint32_t(text.size()), digest));
    return digest;
}

} // namespace

TEST(Digests, GiveTheStandardsAnswers)
{
    EXPECT_EQ(md5Of(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5Of("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(sha1Of(""), "DA39A3EE5E6B4B0D3255BFEF95601890AFD80709");
    EXPECT_EQ(sha1Of("abc"), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    // All lengths around the ends of the first and the second block.
    for (int length = 1; length < 140; ++length) {
        // Blocks have 64 bytes, and the last one must also hold a marker byte and 8 bytes of
        // length. So 55 bytes still fit into one block and 56 need two; the same happens again at
        // 119 and 120.
        const std::string text(std::size_t(length), 'x');
        const QByteArray bytes = QByteArray::fromStdString(text);
        EXPECT_EQ(md5Of(text),
                  QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex().toStdString());
        EXPECT_EQ(sha1Of(text),
                  QCryptographicHash::hash(bytes, QCryptographicHash::Sha1).toHex().toUpper().toStdString());
    }
}

TEST(Digests, MeasureTextWithoutLengthAndRefuseNull)
{
    wchar_t digest[33];
    // Length 0 means that the function looks for the closing zero itself, so the answer is that of
    // "abc" and not that of an empty text.
    ASSERT_TRUE(md5HexDigest("abc", digest, 0));
    EXPECT_EQ(QString::fromWCharArray(digest), QStringLiteral("900150983cd24fb0d6963f7d28e17f72"));
    EXPECT_FALSE(md5HexDigest(nullptr, digest, 3));
    EXPECT_FALSE(md5HexDigest("abc", nullptr, 3));
    EXPECT_FALSE(sha1HexDigest("abc", 3, nullptr));
}

TEST(Digests, AnMd5ContextGoesOnAfterFinalize)
{
    const auto hex = [](const unsigned char* digest) {
        return QByteArray(reinterpret_cast<const char*>(digest), 16).toHex().toStdString();
    };
    MD5 digest;
    digest.update("a", 1);
    EXPECT_EQ(hex(digest.finalize()), md5Of("a"));
    // A second call must not pad and count again, so finalize() has to leave the running state as
    // it was.
    EXPECT_EQ(hex(digest.finalize()), md5Of("a"));
    std::string all = "a";
    // With the first letter, the pieces bring the total to 3, 63, 64, 128, 328 and 331 bytes: just
    // below a block, exactly at its end, and over several blocks at once.
    for (const std::size_t piece : {2u, 60u, 1u, 64u, 200u, 3u}) {
        const std::string more(piece, char('b' + piece % 7));
        digest.update(more.data(), more.size());
        all += more;
        EXPECT_EQ(hex(digest.finalize()), md5Of(all));
    }
}

TEST(Digests, OfAFileNeedAReadableFile)
{
    QTemporaryDir folder;
    const std::string content(100000, 'y');
    const QString path = support::writeFile(folder.filePath("file"), QByteArray::fromStdString(content));

    // The failing calls come first, so that this text shows that they leave the buffer alone.
    wchar_t digest[33] = L"before";
    EXPECT_FALSE(
        calcFileDigestHex(folder.filePath(QStringLiteral("missing")).toStdWString().c_str(), digest));
    // A folder exists but has no content to read, so it must fail as well.
    EXPECT_FALSE(calcFileDigestHex(folder.path().toStdWString().c_str(), digest));
    EXPECT_STREQ(digest, L"before");
    ASSERT_TRUE(calcFileDigestHex(path.toStdWString().c_str(), digest));
    EXPECT_EQ(QString::fromWCharArray(digest).toStdString(), md5Of(content));
}
