#include "Pages.h"

#include "filedialog/othercloud/KThirdCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudFileListPage.h"
#include "filedialog/othercloud/KThirdCloudLeftbar.h"
#include "pages/PageParts.h"
#include "pages/PanePage.h"
#include "ui/theme/VuviZiRes.h"

// Shows other providers' drives in the file dialog. When one is selected, the user is asked whether the suite
// may use it. The list below contains sample files.

namespace {

class OtherCloudsPage : public PanePage
{
public:
    OtherCloudsPage()
        : PanePage("Choose a file.")
    {
        VuviZiRes::ensureRes();
        auto* const providers = new KThirdCloudLeftbar;
        providers->setFixedWidth(scaled(166));
        auto* const drive = new KThirdCloudCtrl(this);
        drive->setFixedHeight(scaled(300));
        drive->hide();
        connect(providers, &KThirdCloudLeftbar::sig_showThirdCloudPage, drive,
                [drive](const QString& source) {
                    drive->show();
                    drive->onShowThirdCloudPage(source);
                });
        connect(drive, &KThirdCloudCtrl::chosen, m_choice,
                [this](const ThirdCloudChoice& choice) { m_choice->setText("Opened: " + choice.path); });
        auto* const files = new KThirdCloudFileListPage;
        files->setFixedHeight(scaled(300));
        files->setFilter("Documents|*.docx;*.vek|All files|*.*", 2);
        const QDateTime time = QDateTime::currentDateTime();
        using Item = K3rdCloud::KCloudFileItemInfo;
        const QList<Item> samples{{"folder", "1", "Plans", "/Plans", 0, time, {}},
                                  {"file", "2", "Harbor.docx", "/Harbor.docx", 18200, time.addDays(-2), {}},
                                  {"file", "3", "Budget", "/Budget", 212000, time.addDays(-30), "xlsx"},
                                  {"file", "4", "Notes.txt", "/Notes.txt", 0, time.addDays(-90), {}}};
        files->setItems(samples);
        connect(files, &KThirdCloudFileListPage::fileChosen, m_choice,
                [this](const Item& file) { m_choice->setText("Opened: " + file.path); });
        connect(files, &KThirdCloudFileListPage::sig_openFolder, files, [=](const QString& folderId) {
            files->setItems(folderId.isEmpty() ? samples : QList<Item>()); // the folder "Plans" is empty
        });
        connect(files, &KThirdCloudFileListPage::sig_cancelBtnClicked, this, [=] {
            if (files->historyEmpty())
                cancel();
            else
                files->onOpenParentFolder();
        });

        auto* const row = new QHBoxLayout;
        row->addWidget(providers, 0, Qt::AlignTop);
        row->addWidget(drive, 1);
        row->addStretch();
        auto* const layout = new QVBoxLayout(this);
        layout->addLayout(row);
        layout->addWidget(m_choice);
        layout->addWidget(files);
        layout->addStretch();
    }

    void cancel() override { m_choice->setText("Nothing was chosen."); }
};

QWidget* createPage()
{
    return new OtherCloudsPage;
}

const Page page(PageGroup::Windows, "otherclouds", "Other clouds",
                "Open files from the drives of other providers", "KThirdCloudLeftbar, KThirdCloudCtrl",
                createPage);

} // namespace
