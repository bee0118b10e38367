/*
 * Checks that a host with a long run of combining accents, written plainly or percent-encoded, or
 * with a very long "XN--" label gives an empty QUrl, while the same text elsewhere parses just as
 * QUrl does.
 */
#include "platform/SafeAddress.h"

#include <gtest/gtest.h>

TEST(SafeAddress, OnlyHostsThatTakeSecondsToReadAreRefused)
{
    const QString accents = QString(QChar(0x301)).repeated(2000);
    const QString letters = QString(2000, 'a');
    for (const QString& address :
         {"https://example.com/" + accents, QString("https://bücher.example"), "data:text/plain," + accents,
          "mailto:anna@example.com?body=" + accents, "/folder//" + accents, "http://" + letters + "/a",
          "See http://example.com " + accents, QString("example.com"), QString()}) {
        EXPECT_EQ(platform::safeAddress(address), QUrl(address));
        EXPECT_EQ(platform::safeUserInput(address), QUrl::fromUserInput(address));
    }
    for (const QString& address : {"http://a" + accents, "//a" + accents, "http://XN--" + letters,
                                   "http://" + QString("%CC%81").repeated(500) + "/a"}) {
        EXPECT_EQ(platform::safeAddress(address), QUrl());
        EXPECT_EQ(platform::safeUserInput(address), QUrl());
    }
    // QUrl::fromUserInput takes text without a scheme for a host, so this one concerns
    // safeUserInput alone.
    EXPECT_EQ(platform::safeUserInput("a" + accents), QUrl());
}
