#include "Pages.h"

#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "filedialog/panes/KSearchEngine.h"
#include "pages/PageParts.h"
#include "pages/PanePage.h"
#include "ui/theme/VuviZiRes.h"

#include <QTemporaryDir>

// The search of the open dialog, in the person's own folder.

namespace {

class SearchPage : public PanePage
{
public:
    SearchPage()
        : PanePage("Search for a part of a name.")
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

    void confirm() override
    {
        m_choice->setText("Opened: " + m_search->resultList()->selectedPaths().value(0));
    }
    void relayoutWithSavedPage() override { m_search->resultList()->setKeyword({}); }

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
};

QWidget* createPage()
{
    return new SearchPage;
}

const Page page(PageGroup::Windows, "filesearch", "Search for files",
                "KSearchEngine, KDrawSearchListCtrl, KSearchCtrl", createPage);

} // namespace
