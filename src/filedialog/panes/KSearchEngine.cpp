#include "filedialog/panes/KSearchEngine.h"

#include "core/KCoreApplication.h"
#include "filedialog/DialogReports.h"
#include "filedialog/NavigationEntry.h"
#include "filedialog/PaneDialog.h"
#include "filedialog/controls/KImagePlayDlg.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

namespace {

constexpr int FailureTime = 3000;

constexpr char LogTag[] = "KSearchEngine";

// Call when the engine is initialized. Before, an engine has nothing that it could limit.
void limitScope(IKSearchEngine& engine)
{
    engine.setScope(krt::kcmc::support("PDFCustomProductName") ? "PDF FILE" : "VEKDIVIVE FILE");
}

} // namespace

KSearchEngine::KSearchEngine(PaneDialog* dialog)
    : m_dialog(dialog)
    , m_box(new KSearchCtrl(ControlId::SearchBox))
    , m_list(new KDrawSearchListCtrl)
    , m_waiting(new KImagePlayDlg(m_list))
{
    m_list->setObjectName(QString::number(ControlId::SearchResults));
    connect(m_box, &KSearchCtrl::searchRequested, this, &KSearchEngine::search);
    connect(m_box, &KSearchCtrl::cleared, this, &KSearchEngine::end);
    connect(m_box, &KSearchCtrl::listWanted, m_list, [this] {
        if (m_query.isEmpty())
            return;
        m_list->setFocus();
        m_list->setCurrentIndex(m_list->model()->index(0, 0));
    });
    connect(m_waiting, &KImagePlayDlg::canceled, this, &KSearchEngine::end);
    connect(m_list, &KDrawSearchListCtrl::confirmed, this, [this] { m_dialog->confirm(); });
}

void KSearchEngine::search(const QString& text)
{
    m_query = text;
    m_list->setKeyword(text);
    m_dialog->showSearchPage();
    // The user may continue typing.
    m_box->setFocus();
    m_waiting->start(tr("Search Waiting Text"));
    runQuery();
    fileDialogSendEvent("openfiledialog_search",
                        {{"click", ""},
                         {"from", fileDialogLocationTypeName(m_dialog->selectedNavigationId())},
                         {"dlgfrom", m_dialog->infoColFrom()}});
}

bool KSearchEngine::isAvailable()
{
    KCoreApplication* const application = corvane::application();
    if (!m_component && application) {
        m_component = application->createSearchEngine(this, false);
        if (m_component) {
            connect(m_component, &IKSearchEngine::initialized, this, &KSearchEngine::onSearchInitialized);
            connect(m_component, &IKSearchEngine::initializedError, this, &KSearchEngine::fail);
            connect(m_component, &IKSearchEngine::searchDataChanged, this,
                    &KSearchEngine::onSearchDataChanged);
            connect(m_component, &IKSearchEngine::sigFilesCount, this, &KSearchEngine::onGetSearchFileCount);
            connect(m_component, &IKSearchEngine::sigFileResults, this,
                    &KSearchEngine::onGetSearchFileResult);
            if (m_component->isInitialized())
                limitScope(*m_component);
        }
    }
    return m_component;
}

void KSearchEngine::runQuery()
{
    if (!isAvailable()) {
        KxLoggerLite::writeInfo(LogTag, "InitBrisa Failed");
        fail();
    } else if (m_component->isInitialized()) {
        m_component->search(m_query);
    } else if (!std::exchange(m_isStarting, true)) {
        m_component->initialize();
    }
}

void KSearchEngine::fail()
{
    // The next search creates a new component.
    m_isStarting = false;
    if (m_component) {
        m_component->disconnect(this);
        m_component->deleteLater();
    }
    m_component = nullptr;
    m_waiting->showFailure(tr("Search Fail Text"), FailureTime);
}

void KSearchEngine::reset()
{
    m_query.clear();
    m_box->clear();
    if (m_component)
        m_component->cancel();
    m_waiting->stop();
    m_box->showClearButton(false);
}

void KSearchEngine::end()
{
    reset();
    m_dialog->relayoutWithSavedPage();
}

void KSearchEngine::onSearchInitialized()
{
    KxLoggerLite::writeInfo(LogTag, "onSearchInitialized");
    m_isStarting = false;
    limitScope(*m_component);
    if (!m_query.isEmpty())
        runQuery();
}

void KSearchEngine::onSearchDataChanged()
{
    KxLoggerLite::writeInfo(LogTag, "onSearchDataChanged");
    m_component->refreshFilesCount();
}

void KSearchEngine::onGetSearchFileCount(int count)
{
    KxLoggerLite::writeInfo(LogTag, QString("onGetSearchFileCount count: %1").arg(count));
    m_component->fetchFiles(0, count);
}

void KSearchEngine::onGetSearchFileResult(const QVector<KSearchResult>& files)
{
    KxLoggerLite::writeInfo(LogTag, QString("onGetSearchFileResult count: %1").arg(files.size()));
    // The user may have ended the search.
    if (m_query.isEmpty())
        return;
    m_waiting->stop();
    m_list->setResults(files);
}

#include "moc_KSearchEngine.cpp"
