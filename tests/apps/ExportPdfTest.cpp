// Tests for the export of documents as PDFs, with small programs in place of the suite's.

#include "apps/exporting/KExportPDFService.h"
#include "platform/Processes.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "ui/skin/SuiteSkin.h"

#include <QBuffer>
#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>

#include <signal.h>

namespace {

// Collects what the service reports: results and pdfs grow together, one item for each
// exportedPdfPath, and failedStarts counts the loadFailed signals.
class ExportPdfTest : public support::HostTest
{
protected:
    ExportPdfTest()
    {
        QObject::connect(&service, &KExportPDFService::exportedPdfPath,
                         [this](int result, const QString& path) {
                             results << result;
                             pdfs << path;
                         });
        QObject::connect(&service, &KExportPDFService::loadFailed, [this] { ++failedStarts; });
    }

    QString write(const QString& name, const QByteArray& text)
    {
        return support::writeFile(folder.filePath(name), text);
    }

    // Returns the exporting process that this program has started.
    static quint32 exporter()
    {
        for (const quint32 process : platform::processesOf("vek")) {
            // The file reads like "77 (vek) S 42 ...". The part after the bracket, split at
            // spaces, is "", "S", "42", so item 2 is the parent's id. This leaves out exporters
            // that other programs have started.
            QFile status(QString("/proc/%1/stat").arg(process));
            if (status.open(QFile::ReadOnly) &&
                status.readAll().split(')').value(1).split(' ').value(2).toLongLong() ==
                    QCoreApplication::applicationPid())
                return process;
        }
        return 0;
    }

    // Declared before the service and so removed after it, when the service no longer needs the
    // documents.
    QTemporaryDir folder;
    KExportPDFService service{nullptr};
    QList<int> results;
    QStringList pdfs;
    int failedStarts = 0;
};

bool isPdf(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) && file.read(5) == "%PDF-";
}

} // namespace

TEST_F(ExportPdfTest, OneAfterTheOtherFromWithinTheSignals)
{
    // A file name that would end its quotes and add a -destname of its own if it were put into a
    // command line as it is.
    const QString trick = R"(a" -destname="b.txt)";
    // The first two have the same base name, so the second PDF must become "page(1).pdf". The last
    // is a PDF already: it is reported as chosen and not exported.
    service.setExportPdfFileList({write("page.html", "<h1>Title</h1>"), write("page.csv", "a,b\n1,2\n"),
                                  write(trick, "text"), write("done.pdf", "%PDF-")});
    QStringList chosen;
    QObject::connect(&service, &KExportPDFService::selectedPdfPath,
                     [&](const QString& file) { chosen << file; });
    // Each result starts the next export from within the signal, so the service must be done with
    // one file before it reports it.
    QObject::connect(&service, &KExportPDFService::exportedPdfPath, &service,
                     &KExportPDFService::startExportPdf);
    service.startExportPdf();
    ASSERT_TRUE(waitFor([&] { return !chosen.isEmpty() || failedStarts; }));
    EXPECT_EQ(results, (QList<int>{0, 0, 0}));
    EXPECT_EQ(chosen, QStringList(folder.filePath("done.pdf")));
    QStringList names;
    for (const QString& pdf : qAsConst(pdfs)) {
        EXPECT_TRUE(isPdf(pdf)) << qPrintable(pdf);
        names << QFileInfo(pdf).fileName();
        // The PDFs hold the user's documents, so their folder must not be readable for the group
        // or for others.
        EXPECT_EQ(QFile::permissions(QFileInfo(pdf).path()) & (QFile::ReadGroup | QFile::ReadOther),
                  QFile::Permissions());
    }
    EXPECT_EQ(names, (QStringList{"page.pdf", "page(1).pdf", R"(a" -destname="b.pdf)"}));
}

TEST_F(ExportPdfTest, AnotherListLeavesWhatIsBeingExportedAlone)
{
    // The name has a dot before its suffix, and just the suffix may be replaced: "2026.01
    // Report.pdf", not "2026.pdf".
    service.setExportPdfFileList({write("2026.01 Report.txt", "1")});
    service.startExportPdf();
    // The list is replaced while the first file is being exported. That file still gets its
    // result, and the next start takes the new list.
    service.setExportPdfFileList({write("2026.02 Report.txt", "2")});
    ASSERT_TRUE(waitFor([&] { return results.size() == 1; }));
    service.startExportPdf();
    ASSERT_TRUE(waitFor([&] { return results.size() == 2; }));
    EXPECT_EQ(results, (QList<int>{0, 0}));
    EXPECT_EQ(QFileInfo(pdfs[0]).fileName(), "2026.01 Report.pdf");
    EXPECT_EQ(QFileInfo(pdfs[1]).fileName(), "2026.02 Report.pdf");
}

TEST_F(ExportPdfTest, AFileThatNobodyKnowsFailsAtOnce)
{
    service.setExportPdfFileList({write("data.unknown", "x")});
    service.startExportPdf();
    // The failure must come later from the event loop, or a caller would get the signal before
    // startExportPdf has returned.
    EXPECT_EQ(failedStarts, 0) << "the outcome comes from within the call";
    EXPECT_TRUE(waitFor([&] { return failedStarts == 1; }));
}

TEST_F(ExportPdfTest, ReportsAKilledProgramButNotACanceledOne)
{
    // About 4.6 million bytes, 200000 lines of 23, keep the exporter busy long enough to be
    // stopped in the middle.
    const QString large = write("large.txt", QByteArray("A line of a long text.\n").repeated(200000));
    service.setExportPdfFileList({large});
    service.startExportPdf();
    const auto isAtWork = [&] { return exporter() && QDir(folder.path()).exists(); };
    ASSERT_TRUE(waitFor(isAtWork));
    // The exporter must be connected before it is stopped, which its first PDF proves.
    QString pdf;
    // Tells where the PDF will be, so the test can see it appear and later check that the
    // unfinished file is gone.
    QObject::connect(&service, &KExportPDFService::onStartExportPdf,
                     [&](const QString&, const QString& path) { pdf = path; });
    service.startExportPdf();
    ASSERT_TRUE(waitFor([&] { return QFileInfo::exists(pdf); }));
    ::kill(pid_t(exporter()), SIGKILL);
    ASSERT_TRUE(waitFor([&] { return !results.isEmpty(); }));
    EXPECT_EQ(results, QList<int>{KExportPDFService::Failed});
    EXPECT_FALSE(QFileInfo::exists(pdf));

    service.startExportPdf();
    ASSERT_TRUE(waitFor([&] { return QFileInfo::exists(pdf); }));
    // Canceling ends the process too, but must not add a result: the list still has the one from
    // the kill.
    service.onCancel();
    EXPECT_TRUE(waitFor([&] { return !exporter(); }));
    EXPECT_EQ(results.size(), 1);
    EXPECT_TRUE(waitFor([&] { return !QFileInfo::exists(pdf); }));
}

TEST_F(ExportPdfTest, TheTextIsBlackAlsoInTheDarkSkin)
{
    // The skin has to be started before another can be chosen. The dark one has light text on the
    // screen, which must not get into the PDF.
    corvane::startSkin();
    ASSERT_TRUE(corvane::chooseSkin("2018white_dark"));
    service.setExportPdfFileList({write("letter.txt", "Dear Ann")});
    service.startExportPdf();
    ASSERT_TRUE(waitFor([&] { return results.size() == 1; }));
    const QByteArray pdf = support::contentOf(pdfs[0]);
    const QByteArray start = "stream\n";
    // Takes the first stream of the PDF as the page. PDF holds plain zlib data, while qUncompress
    // expects four bytes with the expected size in front. Four bytes of 1 give about 16.8 million,
    // which serves as a first guess for the buffer.
    const QByteArray page = qUncompress(QByteArray(4, 1) + pdf.mid(pdf.indexOf(start) + start.size()));
    // Three zeros before scn set black as the colour for filling, with which the letters are
    // drawn.
    EXPECT_TRUE(page.contains("\n/CSp cs 0 0 0 scn")) << page.constData();
}
