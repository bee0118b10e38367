#include "filedialog/panes/KSearchEngine.h"

#include "core/KCoreApplication.h"
#include "filedialog/DialogReports.h"
#include "filedialog/PaneDialog.h"
#include "filedialog/controls/KImagePlayDlg.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/panes/KDrawSearchListCtrl.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

namespace {

constexpr int failureTime = 3000;

void log(const QString& line)
{
    KxLoggerLite::writeInfo(L"KSearchEngine", line.toStdWString());
}

} // namespace

KSearchEngine::KSearchEngine(PaneDialog* dialog)
    : m_dialog(dialog)
    , m_box(new KSearchCtrl(8025))
    , m_list(new KDrawSearchListCtrl)
    , m_waiting(new KImagePlayDlg(m_list))
{
    m_list->setObjectName("8026");
    connect(m_box, &KSearchCtrl::searchRequested, this, &KSearchEngine::search);
    connect(m_box, &KSearchCtrl::cleared, this, &KSearchEngine::end);
    connect(m_waiting, &KImagePlayDlg::canceled, this, &KSearchEngine::end);
    connect(m_list, &KDrawSearchListCtrl::confirmed, this, [this] { m_dialog->confirm(); });
}

void KSearchEngine::search(const QString& text)
{
    m_query = text;
    m_list->setKeyword(text);
    m_dialog->showSearchPage();
    // The person may go on typing.
    m_box->setFocus();
    m_waiting->start(tr("Search Waiting Text"));
    runQuery();
    fileDialogSendEvent("openfiledialog_search",
                        {{"click", ""},
                         {"from", fileDialogLocationTypeName(m_dialog->selectedNavigationId())},
                         {"dlgfrom", m_dialog->infoColFrom()}});
}

void KSearchEngine::runQuery()
{
    if (m_component && m_component->isInitialized()) {
        m_component->search(m_query);
        return;
    }
    if (m_component)
        return; // the query waits for it
    KCoreApplication* const application = corvane::application();
    m_component = application ? application->createSearchEngine(this, false) : nullptr;
    if (!m_component) {
        log("InitBrisa Failed");
        fail();
        return;
    }
    connect(m_component, &IKSearchEngine::initialized, this, &KSearchEngine::onSearchInitialized);
    connect(m_component, &IKSearchEngine::initializedError, this, &KSearchEngine::fail);
    m_component->initialize();
}

void KSearchEngine::fail()
{
    delete m_component;
    m_waiting->showFailure(tr("Search Fail Text"), failureTime);
}

void KSearchEngine::end()
{
    m_query.clear();
    if (m_component)
        m_component->cancel();
    m_waiting->stop();
    m_box->showClearButton(false);
    m_dialog->relayoutWithSavedPage();
}

void KSearchEngine::onSearchInitialized()
{
    log("onSearchInitialized");
    constexpr auto once = Qt::UniqueConnection;
    connect(m_component, &IKSearchEngine::searchDataChanged, this, &KSearchEngine::onSearchDataChanged, once);
    connect(m_component, &IKSearchEngine::sigFilesCount, this, &KSearchEngine::onGetSearchFileCount, once);
    connect(m_component, &IKSearchEngine::sigFileResults, this, &KSearchEngine::onGetSearchFileResult, once);
    m_component->setScope(krt::kcmc::support("PDFCustomProductName") ? "PDF FILE" : "VEKDIVIVE FILE");
    if (!m_query.isEmpty())
        runQuery();
}

void KSearchEngine::onSearchDataChanged()
{
    log("onSearchDataChanged");
    m_component->refreshFilesCount();
}

void KSearchEngine::onGetSearchFileCount(int count)
{
    log(QString("onGetSearchFileCount count: %1").arg(count));
    m_component->fetchFiles(0, count);
}

void KSearchEngine::onGetSearchFileResult(const QVector<KSearchResult>& files)
{
    log(QString("onGetSearchFileResult count: %1").arg(files.size()));
    // It may have been ended meanwhile.
    if (m_query.isEmpty())
        return;
    m_waiting->stop();
    m_list->setResults(files);
}

#include "moc_KSearchEngine.cpp"
