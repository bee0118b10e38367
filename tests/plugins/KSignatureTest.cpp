/*
 * Checks that signatures are accepted only for unchanged content and matching keys, first through
 * KSignature itself and then through the signing tool, which runs as a process of its own. A
 * signature is appended to the data and has a fixed length, so the tests cut or exchange the end
 * of the data to separate the two. The accepted keys come from the product file, which each test
 * that depends on them writes before the first check.
 */
#include "plugins/instance/KSignature.h"

#include "platform/WholeFile.h"
#include "platform/krt/kcodec.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/ProductFile.h"

#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// Waits for the tool and returns its exit code. QProcess gives -2 if the tool can't be started and
// -1 if it crashes, so only 0 means success.
int sign(const QStringList& arguments)
{
    return QProcess::execute(SIGN, arguments);
}

} // namespace

TEST(KSignature, AcceptsUnchangedPackagesWithEitherKey)
{
    QString publicKey;
    QString privateKey;
    QString standIn;
    QString privateStandIn;
    ASSERT_TRUE(KSignature::genKey(publicKey, privateKey));
    ASSERT_TRUE(KSignature::genKey(standIn, privateStandIn));
    // The product file names the second key as the fallback, while verify() gets the first one as
    // an argument.
    support::writeProductFile("[Signatures]\nPackageFallbackKey=\"" + standIn.toLatin1() + "\"\n");

    const auto passes = [&publicKey](const QByteArray& data) {
        return KSignature::verify(data, publicKey, KSignature::PackageLength);
    };
    QByteArray data = "content";
    ASSERT_TRUE(KSignature::sign(data, privateKey));
    EXPECT_EQ(data.size(), 7 + KSignature::PackageLength);
    EXPECT_TRUE(passes(data));
    EXPECT_FALSE(passes(data.mid(1)));
    EXPECT_FALSE(passes(data.left(data.size() - 1)));
    // This is the signature without its content. It doesn't fit the empty content that remains.
    EXPECT_FALSE(passes(data.right(KSignature::PackageLength)));
    // The content is unchanged and only the letters of the signature become capitals, so their
    // case matters.
    EXPECT_FALSE(passes(data.left(7) + data.mid(7).toUpper()));
    EXPECT_FALSE(KSignature::verify(data, publicKey, 0));

    QByteArray nothing;
    // Empty content can be signed, too. The key used here isn't the one that passes() names, so
    // the check succeeds through the fallback key.
    ASSERT_TRUE(KSignature::sign(nothing, privateStandIn));
    EXPECT_TRUE(passes(nothing));
    // Data that is signed again keeps the first signature as a part of its content.
    ASSERT_TRUE(KSignature::sign(data, privateKey));
    EXPECT_TRUE(passes(data));
    EXPECT_FALSE(KSignature::sign(data, publicKey));
    EXPECT_FALSE(KSignature::sign(data, ""));
}

TEST(KSignature, SettingsAreSignedWithAKeyOfThisMachine)
{
    std::string makerKey;
    std::string makerPrivateKey;
    ASSERT_TRUE(krt::kcodec::generateShortKey(makerKey, makerPrivateKey));
    support::writeProductFile("[Signatures]\nFileKey=\"" + QByteArray::fromStdString(makerKey) +
                              "\"\nFileFallbackKey=\"" + QByteArray::fromStdString(makerKey) + "\"\n");
    const QTemporaryDir home;
    const QString settings = home.filePath("settings.ini");
    const QString list = home.filePath("md5.ini");
    platform::writeWholeFile(settings, QByteArray("[a]\nb=1\n"));
    platform::writeWholeFile(list, QByteArray("[General]\n"));

    // Another process creates the key pair, which this one then uses.
    EXPECT_EXIT(std::exit(KSignature::instance()->signFile(settings) ? 0 : 1), testing::ExitedWithCode(0),
                "");
    // The settings have 8 bytes, "[a]\n" and "b=1\n", and the signature follows them.
    EXPECT_EQ(support::contentOf(settings).size(), 8 + KSignature::FileLength);
    EXPECT_TRUE(KSignature::instance()->verifyFile(settings));
    // The maker's key doesn't accept what this machine has signed, and below the machine's key
    // doesn't accept what the maker has signed.
    EXPECT_FALSE(KSignature::verifyFile(settings, KSignature::fileKey(), KSignature::FileLength));

    ASSERT_TRUE(KSignature::signFile(list, QString::fromStdString(makerPrivateKey)));
    EXPECT_TRUE(KSignature::verifyFile(list, KSignature::fileKey(), KSignature::FileLength));
    EXPECT_FALSE(KSignature::instance()->verifyFile(list));

    const QByteArray before = support::contentOf(settings);
    {
        // The shortage lasts only for this block. The failed attempt must leave the file as it
        // was, with its earlier signature.
        const support::FullDisk disk(50);
        EXPECT_FALSE(KSignature::instance()->signFile(settings));
    }
    EXPECT_EQ(support::contentOf(settings), before);
    EXPECT_FALSE(KSignature::instance()->signFile(home.filePath("missing")));
}

TEST(KSignature, ADigestIsOfContentThatIsThere)
{
    const QTemporaryDir home;
    const QString path = home.filePath("file");
    EXPECT_EQ(KSignature::getFileMd5(path), "");
    platform::writeWholeFile(path, QByteArray());
    // An empty file gives an empty string like a missing one, and not the digest of zero bytes.
    EXPECT_EQ(KSignature::getFileMd5(path), "");
    platform::writeWholeFile(path, QByteArray("abc"));
    EXPECT_EQ(KSignature::getFileMd5(path), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(SigningTool, WhatItSignsPassesInAProductWithItsKeys)
{
    support::writeProductFile(support::contentOf(DEVELOPMENT_KEYS));
    const QTemporaryDir home;
    const QString package = home.filePath("package.7z");
    const QString library = home.filePath("libthing.so");
    platform::writeWholeFile(package, QByteArray("package"));
    platform::writeWholeFile(library, QByteArray("library"));

    ASSERT_EQ(sign({"package", DEVELOPMENT_KEYS, package}), 0);
    EXPECT_TRUE(KSignature::verifyFile(package, KSignature::packageKey(), KSignature::PackageLength));
    // The tool lists the libraries of the folder with their digests in md5.ini and signs that
    // list. The package in the same folder isn't listed.
    ASSERT_EQ(sign({"libraries", DEVELOPMENT_KEYS, home.path()}), 0);
    const QString list = home.filePath("md5.ini");
    EXPECT_TRUE(KSignature::verifyFile(list, KSignature::fileKey(), KSignature::FileLength));
    EXPECT_EQ(support::contentOf(list).chopped(KSignature::FileLength),
              "[General]\nlibthing.so=" + KSignature::getFileMd5(library).toLatin1() + '\n');

    const QString keys = home.filePath("keys.ini");
    ASSERT_EQ(sign({"keys", keys}), 0);
    EXPECT_EQ(QFile::permissions(keys) & (QFile::ReadGroup | QFile::ReadOther), 0);
    // The file exists now, so the tool refuses to replace the keys in it.
    EXPECT_NE(sign({"keys", keys}), 0);
    ASSERT_EQ(sign({"package", keys, package}), 0);
    // The product file still holds the development keys. The last signature is made with the new
    // pair, so the package that passed above is refused.
    EXPECT_FALSE(KSignature::verifyFile(package, KSignature::packageKey(), KSignature::PackageLength));
}
