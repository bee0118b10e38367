#include "Pages.h"

#include "filedialog/othercloud/KThirdCloudIpc.h"
#include "filedialog/panes/KDrawRecentListCtrl.h"
#include "filedialog/panes/KRecentvisitContainter.h"
#include "pages/PageParts.h"
#include "pages/PanePage.h"
#include "ui/theme/VuviZiRes.h"

// Shows the file dialog's list of recent files, with an example for each state.

namespace {

struct Example
{
    const char* name;
    const char* program;
    const char* place;
    qint64 size;
    int hoursAgo;
    int syncStatus; // -1 if the file isn't in the cloud
    bool isAvailable;
};

constexpr Example Examples[] = {
    {"Letter to the mayor.docx", "vek", "/home/ann/Documents", 18000, 1, -1, true},
    {"Harbor plan.vek", "vek", "Harbor Works/Plans", 2400000, 3, 1, true},
    {"Budget.xlsx", "plix", "Harbor Works/Budget", 91000, 8, 0, true},
    {"Summer party.pptx", "vorn", "My files", 7300000, 26, 17, true},
    {"Old minutes.docx", "vek", "/media/stick", 12000, 90, -1, false},
};

class RecentFilesPage : public PanePage
{
public:
    RecentFilesPage()
        : PanePage("Choose a file.")
    {
        VuviZiRes::ensureRes();
        auto* const pane = new KRecentvisitContainter(this);
        pane->setFixedHeight(scaled(280));
        showExamples(*pane);
        // The pane reads its list again when the providers of cloud drives have replied.
        connect(KThirdCloudIpc::instance(), &KThirdCloudIpc::notifyAuthAccounts, pane,
                [pane] { showExamples(*pane); });
        auto* const layout = new QVBoxLayout(this);
        layout->addWidget(pane);
        layout->addWidget(m_choice);
        layout->addStretch();
    }

    void setFileNameText(const QString& name) override { m_choice->setText("Selected: " + name); }
    void confirm() override { m_choice->setText(m_choice->text().replace("Selected", "Opened")); }

private:
    static void showExamples(KRecentvisitContainter& pane)
    {
        for (const Example& example : Examples) {
            RecordInfo record;
            record.appType = example.program;
            record.fileName = example.name;
            record.folder = record.cloudLocation = example.place;
            record.path = record.folder + '/' + record.fileName;
            record.size = example.size;
            record.time = QDateTime::currentDateTime().addSecs(-3600 * example.hoursAgo);
            record.recordType = example.syncStatus < 0 ? LocalRecord : CloudRecord;
            record.cloudSyncStatus = qMax(0, example.syncStatus);
            record.isAvailable = example.isAvailable;
            pane.addRecord(record);
        }
    }
};

QWidget* createPage()
{
    return new RecentFilesPage;
}

const Page page(PageGroup::Windows, "recentfiles", "Recent files",
                "Files opened lately, on this computer and in the cloud",
                "KRecentvisitContainter, KDrawRecentListCtrl", createPage);

} // namespace
