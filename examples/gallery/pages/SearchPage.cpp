#include "Pages.h"

#include "filedialog/PaneDialog.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "filedialog/panes/KSearchEngine.h"
#include "pages/PageParts.h"
#include "ui/theme/VuviZiRes.h"

#include <QLabel>
#include <QTemporaryDir>

// The search of the open dialog, in the person's own folder.

namespace {

class SearchPage : public QWidget, public PaneDialog
{
public:
    SearchPage()
    {
        VuviZiRes::ensureRes();
        m_search->setParent(this);
        m_search->resultList()->setFixedHeight(scaled(320));
        auto* const layout = new QVBoxLayout(this);
        layout->addWidget(m_search->searchBox());
        layout->addWidget(m_search->resultList());
        layout->addWidget(m_choice);
        layout->addStretch();
        showExamples();
    }

    QWidget* dialogWindow() const override { return window(); }
    bool isOpenDialog() const override { return true; }
    QString appName() const override { return "vekoffice"; }
    QString infoColFrom() const override { return "gallery"; }
    int selectedNavigationId() const override { return 0; }
    void setFileNameText(const QString&) override {}
    void confirm() override
    {
        m_choice->setText("Opened: " + m_search->resultList()->selectedPaths().value(0));
    }
    void cancel() override {}
    void finishDialog(bool) override {}
    void showSearchPage() override {}
    void relayoutWithSavedPage() override { m_search->resultList()->setKeyword({}); }
    void setSyncEnabled(bool) override {}

private:
    void showExamples()
    {
        QVector<KSearchResult> files;
        for (const char* const name :
             {"Harbour plan.docx", "Plans for the garden.vek", "Seating plan.xlsx"}) {
            QFile file(m_folder.filePath(name));
            if (file.open(QFile::WriteOnly))
                file.write(QByteArray(3000, ' '));
            files.append({name, m_folder.path()});
        }
        m_search->resultList()->setResults(files);
    }

    const QTemporaryDir m_folder;
    KSearchEngine* const m_search = new KSearchEngine(this);
    QLabel* const m_choice = new QLabel("Search for a part of a name.");
};

QWidget* createPage()
{
    return new SearchPage;
}

const Page page(PageGroup::Windows, "filesearch", "Search for files",
                "KSearchEngine, KDrawSearchListCtrl, KSearchCtrl", createPage);

} // namespace
