/*
 * Builds the list of places without showing a window and compares its IDs and their order. A
 * request sets whether the dialog opens or saves, while options and the product file add, move or
 * hide places. The list is built anew at each call, so a changed option counts at once.
 */
#include "FakeFace.h"
#include "filedialog/IPluginExControlBase.h"
#include "support/ProductFile.h"

#include "gtest/gtest.h"

namespace {

// Marks a separator among the IDs, which works as long as no expected place has the ID 0.
constexpr int Line = 0;

// Returns the IDs of the places in their order.
QVector<int> placesOf(const KFileDialogEx& dialog)
{
    QVector<int> ids;
    for (const NavigationEntry& entry : dialog.buildNavigationList())
        ids.append(entry.kind == NavigationEntry::Separator ? Line : entry.id);
    return ids;
}

void prepare(KFileDialogEx& dialog, bool isOpenDialog)
{
    FileDialogRequest request;
    request.isOpenDialog = isOpenDialog;
    dialog.prepare(request);
}

} // namespace

using namespace NavigationId;

TEST(NavigationListTest, ShowsOnlyPlacesThatSuitTheDialog)
{
    KFileDialogEx dialog;
    prepare(dialog, true);
    EXPECT_EQ(placesOf(dialog), QVector<int>({Recent, Computer, Desktop, Documents}));
    // The same dialog is used throughout and keeps its options, so each expectation builds on the
    // steps before it. Saving drops the recent files.
    prepare(dialog, false);
    EXPECT_EQ(placesOf(dialog), QVector<int>({Computer, Desktop, Documents}));
    dialog.options().showCloudTab = true;
    EXPECT_EQ(placesOf(dialog), QVector<int>({PersonalCloud, Computer, Desktop, Documents}));
    dialog.options().pictureButtonVisible = true;
    dialog.options().hideLocalTab = true;
    EXPECT_EQ(placesOf(dialog), QVector<int>({PersonalCloud, Line, Pictures}));
    dialog.options().showThirdCloud = true;
    EXPECT_TRUE(placesOf(dialog).contains(OtherClouds));
    dialog.options().isOpenDirDialog = true;
    EXPECT_FALSE(placesOf(dialog).contains(OtherClouds));
}

TEST(NavigationListTest, ShowsEachPlaceOnce)
{
    // With this entry, the recent files and the cloud move behind the local places, after a
    // separator.
    support::writeProductFile("[Support]\nIsRecentFileOption=true\n");
    KFileDialogEx dialog;
    dialog.options().showCloudTab = true;
    prepare(dialog, true);
    EXPECT_EQ(placesOf(dialog), QVector<int>({Computer, Desktop, Documents, Line, Recent, PersonalCloud}));
}

TEST(NavigationListTest, OffersTheCloudDiskThatTheProgramHas)
{
    struct Disk : IFileDialogCloudDisk
    {
        bool isEntryEnabled() override { return true; }
        bool hasGroupSpace() override { return true; }
        // Because of this answer, the list below has group space but no entry for received shares.
        bool hasReceivedShares() override { return false; }
    } disk;
    struct Control : IPluginExControlBase
    {
        explicit Control(IFileDialogCloudDisk& owned)
            : disk(owned)
        {}
        IFileDialogCloudDisk* cloudDisk() override { return &disk; }
        bool keepsNoLastRecord() override { return false; }
        IFileDialogCloudDisk& disk;
    } control(disk);
    support::writeProductFile("[Support]\nThirdCloudDisk=true\nFileDlgCheckCloudDiskEntry=true\n");
    KFileDialogEx dialog;
    dialog.options().showCloudTab = true;
    prepare(dialog, false);
    // The cloud tab is switched on, but without a control that supplies a disk the cloud stays
    // out.
    EXPECT_EQ(placesOf(dialog), QVector<int>({Computer, Desktop, Documents}));
    dialog.options().pluginControl = &control;
    EXPECT_EQ(placesOf(dialog),
              QVector<int>({PersonalCloud, GroupSpace, Line, Computer, Desktop, Documents}));
}
