#include "Pages.h"

#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "filedialog/panes/KSearchEngine.h"
#include "pages/PageParts.h"
#include "pages/PanePage.h"
#include "ui/theme/VuviZiRes.h"

#include <QDir>
#include <QTemporaryDir>

// Shows the file dialog's search for the user's files.

namespace {

class SearchPage : public PanePage
{
public:
    SearchPage()
        : PanePage("Choose a file.")
    {
        VuviZiRes::ensureRes();
        m_search->setParent(this);
        m_search->setProperty("searchedFolder", m_folder.path()); // read by GalleryApplication
        m_search->resultList()->setFixedHeight(scaled(320));
        auto* const layout = new QVBoxLayout(this);
        layout->addWidget(m_search->searchBox());
        layout->addWidget(new QLabel("Press Enter to search these files"));
        layout->addWidget(m_search->resultList());
        layout->addWidget(m_choice);
        layout->addStretch();
        showExamples();
    }

    void confirm() override
    {
        m_choice->setText("Opened: " + m_search->resultList()->selectedPaths().value(0));
    }
    void relayoutWithSavedPage() override { m_search->resultList()->setKeyword({}); }

private:
    void showExamples()
    {
        const QString folder = m_folder.filePath("Documents");
        QDir().mkpath(folder);
        QVector<KSearchResult> files;
        for (const char* const name : {"Harbor plan.docx", "Plans for the garden.vek", "Seating plan.xlsx"}) {
            QFile file(folder + '/' + name);
            if (file.open(QFile::WriteOnly))
                file.write(QByteArray(3000, ' '));
            files.append({name, folder});
        }
        m_search->resultList()->setResults(files);
        m_search->searchBox()->setText("plan");
    }

    const QTemporaryDir m_folder;
    KSearchEngine* const m_search = new KSearchEngine(this);
};

QWidget* createPage()
{
    return new SearchPage;
}

const Page page(PageGroup::Windows, "filesearch", "Search for files",
                "Find the user's files by a part of their name",
                "KSearchEngine, KDrawSearchListCtrl, KSearchCtrl", createPage);

} // namespace
