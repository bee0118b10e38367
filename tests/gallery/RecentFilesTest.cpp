/*
 * Tests the pane of recent files and the desktop's list behind it, the file recently-used.xbel.
 * The tests write this file or add records, and then compare the names, the selection and the
 * choice that the pane offers. The fake dialog receives the name of the selected file and counts
 * confirmations. The last test also needs the cloud service: it stops the service's process to
 * keep a download unfinished and continues it before it expects a file.
 */
#include "DesktopRecentFiles.h"
#include "FakePaneDialog.h"
#include "GalleryApplication.h"
#include "Host.h"
#include "apps/services/KRecentFileProxy.h"
#include "filedialog/KFileDialogEx.h"
#include "filedialog/panes/KDrawRecentListCtrl.h"
#include "filedialog/panes/KRecentvisitContainter.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"
#include "support/CloudProcess.h"
#include "support/EventLoopTest.h"
#include "support/Files.h"
#include "support/SignIn.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDir>
#include <QKeyEvent>

#include <csignal>

namespace {

class RecentFilesTest : public support::EventLoopTest
{
protected:
    RecentFilesTest() { setUpSkin(application, false); }

    // Uses the path as the content and returns it, so that a file can be created where its path is
    // needed.
    static QString write(const QString& path)
    {
        support::writeFile(path, path.toUtf8());
        return path;
    }

    void press(int key)
    {
        // Goes straight to the list and is handled before the call returns, so the pane needs
        // neither a visible window nor the focus.
        QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier);
        QCoreApplication::sendEvent(pane->list(), &event);
    }
    QStringList names() const
    {
        QStringList texts;
        for (int row = 0; row < pane->list()->model()->rowCount(); ++row)
            texts << pane->list()->model()->index(row, 0).data().toString();
        return texts;
    }

    int argumentCount = 1;
    char programName[8] = "gallery";
    char* arguments[2] = {programName, nullptr};
    GalleryApplication application{argumentCount, arguments};
    FakePaneDialog dialog;
    // Comes last, so it is destroyed before the dialog it points to and before the application.
    std::unique_ptr<KRecentvisitContainter> pane;
};

} // namespace

TEST_F(RecentFilesTest, OffersWhatTheDesktopKnows)
{
    QByteArray list = "<xbel>";
    // The visits are at 10:10 for Plan, 10:11 for Sums and 10:12 for Letter, so with the newest
    // first the order is Letter, Sums, Plan.
    int minute = 10;
    for (const char* const name : {"Plan.docx", "Sums.xlsx", "Letter.docx"}) {
        const QString path = write(QDir::homePath() + "/" + name);
        list += QString("<bookmark href=\"file://%1\" visited=\"2026-01-01T10:%2:00Z\"/>")
                    .arg(path)
                    .arg(minute++)
                    .toUtf8();
    }
    // This is the latest visit, but the file doesn't exist, so it must not be listed.
    list += "<bookmark href=\"file:///gone.docx\" visited=\"2026-01-01T12:00:00Z\"/></xbel>";
    // Has to be written before the pane is created, because the names are compared right
    // afterwards.
    support::writeFile(qEnvironmentVariable("XDG_DATA_HOME") + "/recently-used.xbel", list);

    pane = std::make_unique<KRecentvisitContainter>(&dialog);
    EXPECT_EQ(names(), QStringList({"Letter.docx", "Plan.docx"})) << "those of the program";
    EXPECT_TRUE(pane->selectType("vekoffice"));
    pane->applyTypeFilter();
    EXPECT_EQ(names(), QStringList({"Letter.docx", "Sums.xlsx", "Plan.docx"}));

    // The folders of recent files are among the dialog's places.
    KFileDialogEx whole;
    whole.prepare({});
    const NavigationEntries places = whole.buildNavigationList();
    const int folder = indexOfId(places, NavigationId::FirstRecentFolder);
    ASSERT_GE(folder, 0);
    EXPECT_EQ(places[folder].location, DialogPlace(QDir::homePath()));

    pane->list()->setCurrentIndex(pane->list()->model()->index(1, 0));
    EXPECT_EQ(dialog.name, "Sums.xlsx");
    // Adding and removing other files doesn't change the selection.
    RecordInfo newer;
    newer.fileName = "New.docx";
    newer.time = QDateTime::currentDateTime();
    // A new record can move the others to different rows, so the selection is compared by its path
    // and not by its row.
    pane->addRecord(newer);
    RecentChoice choice;
    ASSERT_TRUE(pane->selectedRecord(choice));
    EXPECT_EQ(choice.localPath, QDir::homePath() + "/Sums.xlsx");
    // A new list changes neither the selection nor the typed name.
    dialog.name = "typed";
    Q_EMIT application.recentFileProxy()->sigRecentFileListChanged();
    ASSERT_TRUE(pane->selectedRecord(choice));
    EXPECT_EQ(choice.localPath, QDir::homePath() + "/Sums.xlsx");
    EXPECT_EQ(dialog.name, "typed");
    press(Qt::Key_Return);
    EXPECT_EQ(dialog.confirmations, 1);
}

TEST_F(RecentFilesTest, WhatIsOpenedJoinsTheDesktopsList)
{
    const QString file = qEnvironmentVariable("XDG_DATA_HOME") + "/recently-used.xbel";
    const QString old = write(QDir::homePath() + "/Old.docx");
    const QString daily = write(QDir::homePath() + "/Daily.docx");
    // The umlaut, the space, the brackets and the percent sign have to survive the way into a URL
    // and back.
    const QString opened = write(QDir::homePath() + QString::fromUtf8("/Größe [100%].docx"));
    DesktopRecentFiles first;
    const auto add = [&](DesktopRecentFiles& files, const QString& path) {
        files.addRecentRecord({{files.getRecordParamKey(RecordPathKey), path}});
    };
    // Reads with a new object each time, so the result comes from the file and not from what an
    // earlier object remembers.
    const auto paths = [] {
        QStringList all;
        for (const RecordInfo& record : DesktopRecentFiles().recentRecords(LocalRecord, -1, false))
            all << record.path;
        return all;
    };
    add(first, opened);
    EXPECT_EQ(paths(), QStringList(opened));

    // The list as other programs write it.
    const QString bookmark =
        "<bookmark href='file://%1' added='2026-01-01T10:00:00Z' visited='%2' modified='%3'><info>"
        "<metadata owner='http://freedesktop.org'><mime:mime-type type='text/plain'/><bookmark:applications>"
        "<bookmark:application name='other' exec='other' modified='2026-01-01T10:00:00Z' count='1'/>"
        "</bookmark:applications></metadata></info></bookmark>";
    const QString list = "<?xml version='1.0' encoding='UTF-8'?><xbel version='1.0' "
                         "xmlns:bookmark='http://www.freedesktop.org/standards/desktop-bookmarks' "
                         "xmlns:mime='http://www.freedesktop.org/standards/shared-mime-info'>" +
                         bookmark.arg(old, "2026-01-02T10:00:00Z", "2026-01-01T10:00:00Z") +
                         bookmark.arg(daily, "2026-01-01T10:00:00Z", "2026-01-03T10:00:00Z") + "</xbel>";
    support::writeFile(file, list.toUtf8());
    // The later of the two times decides: daily was visited on 1 January but modified on the 3rd,
    // while old was visited on the 2nd. The file opened before is gone because the list was
    // overwritten.
    EXPECT_EQ(paths(), QStringList({daily, old}));
    add(first, opened);
    EXPECT_EQ(paths(), QStringList({opened, daily, old}));
    // A file that is listed already moves to the front and isn't listed twice.
    add(first, old);
    EXPECT_EQ(paths(), QStringList({old, opened, daily}));

    // This isn't complete XML. A list that can't be read must stay as it is, because writing a new
    // one would destroy what other programs have stored.
    support::writeFile(file, "<xbel");
    add(first, opened);
    EXPECT_EQ(support::contentOf(file), "<xbel");
}

TEST_F(RecentFilesTest, KnowsTheIconsOfWhatIsOpenedOnline)
{
    pane = std::make_unique<KRecentvisitContainter>(&dialog);
    RecordInfo record;
    record.appType = "vek";
    record.fileName = "Page.vekpaget";
    pane->addRecord(record);
    const QVariant shown = pane->list()->model()->index(0, 0).data(Qt::DecorationRole);
    // QIcon has no comparison, so both icons are drawn at 16 pixels and their images are compared.
    EXPECT_EQ(shown.value<QIcon>().pixmap(16).toImage(),
              KDrawHelper::loadIcon("format_fill_vekpage").pixmap(16).toImage());
}

TEST_F(RecentFilesTest, OpensCloudFilesWhereTheyAre)
{
    application.startCloudService();
    ASSERT_EQ(support::signIn("Ann"), "");
    KZarnIpcLoginCache login;
    // Waits for both values, because being signed in isn't enough: the file below has to be
    // written into a synchronised folder.
    ASSERT_TRUE(waitFor([&] {
        application.cloudService()->getUserLoginInfo(&login);
        return login.isLogined && !login.localSyncFolderPathList.isEmpty();
    }));
    const QString original = write(login.localSyncFolderPathList.first() + "/Plan.docx");
    pane = std::make_unique<KRecentvisitContainter>(&dialog);
    RecordInfo record;
    record.recordType = CloudRecord;
    record.appType = "vek";
    record.fileName = "Plan.docx";
    // The id is the letter p and the file's name in URL-safe Base64.
    record.cloudFileId =
        QString::fromLatin1(QByteArray("pPlan.docx").toBase64(QByteArray::Base64UrlEncoding));
    pane->addRecord(record);
    // A plain index is enough here, since no row is added or removed until removeRecord() below.
    const QModelIndex row = pane->list()->model()->index(0, 0);
    pane->list()->setCurrentIndex(row);
    // The tooltip before the download serves as the reference for the state to which cancelling
    // has to return.
    const QString onlyInCloud = row.siblingAtColumn(RecentFilesModel::State).data(Qt::ToolTipRole).toString();
    const auto state = [&] {
        return row.siblingAtColumn(RecentFilesModel::State).data(Qt::ToolTipRole).toString();
    };

    // Clicking the mark cancels a download, which takes long if the service is on another machine.
    vek::zarn::DownloadCloudFileResult download;
    download.fileId = record.cloudFileId.toStdString();
    pid_t service = 0;
    // The process id is 0 as long as the service isn't found. It must not be 0 below, because
    // kill() would then stop the test's own process group.
    ASSERT_TRUE(waitFor([&] { return (service = support::cloudProcess()) != 0; }));
    ::kill(service, SIGSTOP);
    press(Qt::Key_Return);
    // The stopped service can't answer, so the test calls the slot by name with a result that
    // contains only the file's id.
    ASSERT_TRUE(QMetaObject::invokeMethod(pane->list(), "onDownloadFileFromCloud", Q_ARG(bool, true),
                                          Q_ARG(QString, {}),
                                          Q_ARG(vek::zarn::DownloadCloudFileResult, download)));
    EXPECT_NE(state(), onlyInCloud);
    // The list needs a size and a layout, or the position of the mark would mean nothing.
    pane->resize(800, 300);
    pane->show();
    const QPoint mark = pane->list()->visualRect(row.siblingAtColumn(RecentFilesModel::State)).center();
    QMouseEvent click(QEvent::MouseButtonPress, mark, Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(pane->list()->viewport(), &click);
    EXPECT_EQ(state(), onlyInCloud);
    ::kill(service, SIGCONT);

    // The service runs again by now, so this second download can finish and confirm the dialog.
    press(Qt::Key_Return);
    ASSERT_TRUE(waitFor([&] { return dialog.confirmations == 1; }));
    RecentChoice choice;
    ASSERT_TRUE(pane->selectedRecord(choice));
    EXPECT_EQ(choice.localPath, original);

    // If the user has opened another place meanwhile, it stays open.
    pane->removeRecord(record);
    pane->addRecord(record);
    // A persistent index follows its row if the model changes during the download.
    const QPersistentModelIndex again = pane->list()->model()->index(0, 0);
    pane->list()->setCurrentIndex(again);
    press(Qt::Key_Return);
    // Hiding the pane stands for opening another place. The download still finishes and gives the
    // record a local path, but the dialog must not be confirmed again, so the count stays at 1.
    pane->hide();
    EXPECT_TRUE(waitFor([&] { return pane->selectedRecord(choice) && !choice.localPath.isEmpty(); }));
    EXPECT_EQ(dialog.confirmations, 1);
}
