#include "web/jsapi/SMBIOS.h"

#include "platform/FirmwareTable.h"
#include "platform/WholeFile.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

namespace {

QByteArray table(const QByteArray& structures)
{
    return QByteArray("\0\3\1\0", 4) + char(structures.size()) + QByteArray(3, '\0') + structures;
}

QByteArray board(int length, const QByteArray& texts)
{
    return QByteArray("\2") + char(length) + QByteArray("\0\0\1\2\0\0\0\0\1\0\0", 11).left(length - 2) +
           texts + QByteArray(2, '\0');
}

} // namespace

TEST(SMBIOSTest, OnlyWhatLiesInsideAStructureCounts)
{
    const SMBIOS last(table(board(8, QByteArray("Old\0One", 7)) + board(8, QByteArray("Maker\0Board", 11))));
    EXPECT_EQ(last.boardManufacturer, "Maker") << "the last one of several";
    EXPECT_EQ(last.boardProduct, "Board");
    EXPECT_EQ(last.boardVersion, "");
    EXPECT_TRUE(last.boardLocation.isNull()) << "beyond its end";
    EXPECT_TRUE(last.systemProductName.isNull());

    const QByteArray one = table(board(8, "Maker"));
    EXPECT_EQ(SMBIOS(one).boardProduct, "") << "a number without a text";
    EXPECT_FALSE(SMBIOS(one.left(one.size() - 1)).isValid());
    EXPECT_TRUE(SMBIOS(one.left(one.size() - 1)).boardManufacturer.isNull());
    const SMBIOS tooShort(table(QByteArray("\2\3\0\0", 4) + board(8, "Maker")));
    EXPECT_TRUE(tooShort.boardManufacturer.isNull());
}

TEST(SMBIOSTest, WithoutTheTableTheSystemTells)
{
    const QTemporaryDir root;
    EXPECT_TRUE(platform::firmwareTable(root.path()).isEmpty());
    const std::pair<const char*, const char*> files[] = {{"sys_vendor", "Ann's\n"},
                                                         {"product_name", "Model 1\n"},
                                                         {"board_vendor", "Bob's\n"},
                                                         {"bios_release", "2.10\n"}};
    for (const auto& [name, text] : files)
        ASSERT_TRUE(
            platform::writeWholeFile(root.filePath(QString("sys/class/dmi/id/") + name), QByteArray(text)));
    const SMBIOS machine(platform::firmwareTable(root.path()));
    EXPECT_EQ(machine.systemManufacturer, "Ann's");
    EXPECT_EQ(machine.systemProductName, "Model 1");
    EXPECT_EQ(machine.systemFamily, "");
    EXPECT_EQ(machine.boardManufacturer, "Bob's");
    EXPECT_EQ(machine.boardProduct, "");
    EXPECT_EQ(machine.biosRelease, 2u << 16 | 10);
}
