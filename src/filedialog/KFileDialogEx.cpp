#include "filedialog/KFileDialogEx.h"

#include "core/Capabilities.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/cloudpage/KCloudCtrl.h"
#include "platform/krt/kcmc.h"

namespace {

KFileDialogEx* s_currentFileDialog = nullptr;

} // namespace

KFileDialogEx::KFileDialogEx()
    : m_previous(s_currentFileDialog)
    , m_isIntranetDeployment(corvane::isSupported(corvane::IntranetOutsideItsVersion))
    , m_wasLastInCloud(DialogRecords::wasLastInCloud())
    , m_cloud(std::make_unique<DialogCloud>(*this))
{
    s_currentFileDialog = this;
}

KFileDialogEx::~KFileDialogEx()
{
    s_currentFileDialog = m_previous;
}

KFileDialogEx* KFileDialogEx::current()
{
    return s_currentFileDialog;
}

bool KFileDialogEx::isLayoutAdjusted()
{
    return krt::kcmc::boolValue("FileDialogEx", "adjustLayout");
}

bool KFileDialogEx::setCloudPage(QWidget* page)
{
    return m_cloudCtrl && m_cloudCtrl->connectWebView(page);
}

QWidget* KFileDialogEx::dialogWindow() const
{
    return m_face ? m_face->widget() : nullptr;
}

int KFileDialogEx::selectedNavigationId() const
{
    return m_face ? m_face->selectedNavigationId() : NavigationId::None;
}

void KFileDialogEx::setFileNameText(const QString& name)
{
    m_face->setFileNameText(name);
}

void KFileDialogEx::confirm()
{
    m_face->confirm();
}

void KFileDialogEx::cancel()
{
    m_face->cancel();
}

void KFileDialogEx::showSearchPage()
{
    if (m_face->currentPageKind() != DialogPage::Search)
        m_savedPage = m_face->currentPageKind();
    m_face->switchPage(DialogPage::Search);
}

void KFileDialogEx::relayoutWithSavedPage()
{
    m_face->switchPage(m_savedPage);
    // The account may have changed during the search.
    m_face->updateNotice();
}

void KFileDialogEx::finishDialog(bool saveMainPage)
{
    // The page stays open, so that the user can choose another place there.
    if (std::exchange(m_isPageChoiceRefused, false))
        return;
    if (saveMainPage)
        DialogRecords(*this).saveDefaultMainPageIndex();
    m_face->end(false);
}

bool KFileDialogEx::allowsSaving(const QString& path)
{
    return !refusesLeavingCompany(path);
}

#include "moc_KFileDialogEx.cpp"
