#include "Pages.h"

#include "filedialog/PaneDialog.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "pages/PageParts.h"

#include <QLabel>

// The cloud's place in the file dialog: who is signed in sees what is in the folders of the cloud service.

namespace {

class CloudFilesPage : public QWidget, public PaneDialog
{
public:
    CloudFilesPage()
    {
        auto* const cloud = new KCloudCtrl(this);
        cloud->setInputs({{"Filters", "Documents|*.docx;*.vek|All files|*.*"}, {"FilterIndex", 2}});
        cloud->setFixedHeight(scaled(380));
        connect(cloud, &KCloudCtrl::fileChosen, m_choice,
                [this](const QString&, const QString& path) { m_choice->setText("Opened: " + path); });
        auto* const layout = new QVBoxLayout(this);
        layout->addWidget(cloud);
        layout->addWidget(m_choice);
        layout->addStretch();
    }

    QWidget* dialogWindow() const override { return window(); }
    bool isOpenDialog() const override { return true; }
    QString appName() const override { return "vekoffice"; }
    QString infoColFrom() const override { return "gallery"; }
    int selectedNavigationId() const override { return 0; }
    void setFileNameText(const QString&) override {}
    void confirm() override {}
    void cancel() override {}
    void finishDialog(bool isChosen) override
    {
        if (!isChosen)
            m_choice->setText("Nothing was chosen.");
    }
    void showSearchPage() override {}
    void relayoutWithSavedPage() override {}
    void setSyncEnabled(bool) override {}

private:
    QLabel* const m_choice = new QLabel("Sign in on the page \"Account\" or here, and choose a file.");
};

QWidget* createPage()
{
    return new CloudFilesPage;
}

const Page page(PageGroup::Windows, "cloudfiles", "Cloud files", "KCloudCtrl, kWebviewDialog", createPage);

} // namespace
