#include "Pages.h"

#include "filedialog/cloudpage/KCloudCtrl.h"
#include "pages/PageParts.h"
#include "pages/PanePage.h"
#include "web/containers/KxWebViewContainer.h"

// Shows the cloud's page in the file dialog, which contains the files of the user who is signed in.

namespace {

class CloudFilesPage : public PanePage
{
public:
    CloudFilesPage()
        : PanePage("Choose a file.")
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

    void finishDialog(bool isChosen) override
    {
        if (!isChosen)
            m_choice->setText("Nothing was chosen.");
    }

protected:
    // Makes images wait for the web page, which the control creates when it is first shown.
    void showEvent(QShowEvent* event) override
    {
        PanePage::showEvent(event);
        auto* const view = findChild<KxWebViewContainer*>();
        if (!view || std::exchange(m_isStarted, true))
            return;
        setProperty("isBusy", true);
        const auto end = [this] { setProperty("isBusy", false); };
        connect(view, &KxWebViewContainer::loadFinished, this, end);
        connect(view, &KxWebViewContainer::browserException, this, end);
    }

private:
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new CloudFilesPage;
}

const Page page(PageGroup::Windows, "cloudfiles", "Cloud files", "Open files from the user's cloud storage",
                "KCloudCtrl, kWebviewDialog", createPage);

} // namespace
