#include "desktop/KFeedbackDlgMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "core/Launching.h"
#include "platform/krt/kcmc.h"
#include "services/telemetry/KDcInfoCDetail.h"

#include <QUrl>

KFeedbackDlgMgr::KFeedbackDlgMgr(QObject* parent)
    : QObject(parent)
{}

KFeedbackDlgMgr::~KFeedbackDlgMgr() = default;

void KFeedbackDlgMgr::loadModule()
{
    if (!m_library)
        m_library = KLibraries::holdAddOn("kfeedbackdlg");
    if (const auto get = corvane::functionOf<decltype(&GetAppEntryObject)>(m_library, "GetAppEntryObject"))
        m_entry = get();
}

bool KFeedbackDlgMgr::showFeedbackDialog(const QString& url, bool flag, OptCategory category)
{
    if (!m_entry)
        loadModule();
    return m_entry && QMetaObject::invokeMethod(m_entry, "openFeedbackByUrl", Qt::DirectConnection,
                                                Q_ARG(QString, url), Q_ARG(bool, flag), Q_ARG(int, category));
}

bool KFeedbackDlgMgr::showFeedbackDialog(QWidget* parent, const QString& text, OptCategory category)
{
    if (!m_entry)
        loadModule();
    setProperty("FeedbackOption", int(category));
    return m_entry &&
           QMetaObject::invokeMethod(m_entry, "trigger", Qt::DirectConnection, Q_ARG(QWidget*, parent),
                                     Q_ARG(QString, text), Q_ARG(QString, QString()), Q_ARG(QObject*, this));
}

bool KFeedbackDlgMgr::showFeedbackDlg(QWidget* parent, const QString& text, bool, int category)
{
    return showFeedbackDialog(parent, text, OptCategory(category));
}

bool KFeedbackDlgMgr::showFeedbackEmail(QWidget*, const QString& subject)
{
    QString address = krt::kcmc::value("UserFeedbackMail", "mavurl");
    if (address.startsWith("mailto:", Qt::CaseInsensitive) && !address.contains("?subject=")) {
        const QString version = KDcInfoCDetail::getVersion();
        const QString text =
            subject + ' ' + tr("Feedback") + (version.isEmpty() ? QString() : QString("(%1)").arg(version));
        address += "?subject=" + QString::fromLatin1(QUrl::toPercentEncoding(text));
    }
    return corvane::gotoUri(address);
}

bool KFeedbackDlgMgr::feedbackFile(const QString&, const QString&, const QString&)
{
    return false;
}

#include "moc_KFeedbackDlgMgr.cpp"
