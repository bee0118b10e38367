#include "plugins/ui/KPluginUiMgr.h"

#include "platform/LibraryFunction.h"
#include "platform/krt/dirs.h"
#include "plugins/manager/PluginFiles.h"
#include "plugins/ui/DeveloperPages.h"
#include "plugins/ui/KCustomUi.h"
#include "plugins/ui/KPluginEntryMgr.h"
#include "runtime/KxLoggerLite.h"

#include <QDialog>
#include <QFile>
#include <QShortcut>
#include <QVBoxLayout>

namespace {

const QString DebuggerTools = QStringLiteral("kjsapidebuggertools");

} // namespace

KPluginUiMgr::KPluginUiMgr(QObject* parent)
    : QObject(parent)
    , m_entries(new KPluginEntryMgr(this))
{}

KPluginUiMgr::~KPluginUiMgr()
{
    for (const QPointer<QDialog>& dialog : {m_devTools, m_debugTools}) {
        if (dialog)
            dialog->deleteLater();
    }
}

void KPluginUiMgr::setCustomUiHandler(KCustomUi_Base* handler)
{
    if (handler)
        m_handlers.insert(handler->GetHostName(), handler);
}

KCustomUi_Base* KPluginUiMgr::getCustomUiHandler(const QString& hostName) const
{
    return m_handlers.value(hostName);
}

QList<KCustomUi_Base*> KPluginUiMgr::getCustomUiHandlerList() const
{
    QList<KCustomUi_Base*> handlers;
    for (const QPointer<KCustomUi_Base>& handler : m_handlers) {
        if (handler)
            handlers << handler;
    }
    return handlers;
}

void KPluginUiMgr::setCustomUI(const QString& name, KCustomUi_CustomUIBase* customUi)
{
    if (customUi && !m_customUis[name].contains(customUi))
        m_customUis[name] << customUi;
}

QSet<KCustomUi_CustomUIBase*> KPluginUiMgr::getCustomUIs(const QString& name) const
{
    QSet<KCustomUi_CustomUIBase*> customUis;
    for (const QPointer<KCustomUi_CustomUIBase>& customUi : m_customUis.value(name)) {
        if (customUi)
            customUis << customUi;
    }
    return customUis;
}

void KPluginUiMgr::copyCustomUi(QObject* target)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginUiMgr::copyCustomUi");
    for (const auto& customUis : QMap(m_customUis)) {
        for (const QPointer<KCustomUi_CustomUIBase>& customUi : customUis) {
            if (customUi)
                customUi->copy(target);
        }
    }
    m_entries->copyCustomUi(target);
}

void KPluginUiMgr::removeCustomUi(QObject* target)
{
    KxLoggerLite::writeInfo("kpluginmgr", "KPluginUiMgr::removeCustomUi");
    for (const auto& customUis : QMap(m_customUis)) {
        for (const QPointer<KCustomUi_CustomUIBase>& customUi : customUis) {
            if (customUi)
                customUi->remove(target);
        }
    }
    m_entries->removeCustomUi(target);
}

void KPluginUiMgr::setRunSuccPlugin(const QString& name)
{
    if (!m_runSucceeded.contains(name))
        m_runSucceeded << name;
}

void KPluginUiMgr::load()
{
    m_entries->load();
}

void KPluginUiMgr::bindShortCut(QWidget* widget)
{
    if (!widget)
        return;
    auto* const devTools = new QShortcut(QKeySequence("ALT+F12"), widget);
    connect(devTools, &QShortcut::activated, this, &KPluginUiMgr::_showDevTools);
    // On X11, Ctrl+Alt+F12 switches to a virtual terminal, so there is a second shortcut.
    for (const char* const keys : {"ALT+Ctrl+F12", "Ctrl+Alt+Shift+F12"}) {
        auto* const debugTools = new QShortcut(QKeySequence(keys), widget);
        connect(debugTools, &QShortcut::activated, this, &KPluginUiMgr::_showJsApiDebugTools);
    }
}

QDialog* KPluginUiMgr::show(QWidget* page, const QString& title, const QSize& size)
{
    auto* const dialog = new QDialog(nullptr, Qt::WindowCloseButtonHint);
    page->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    (new QVBoxLayout(dialog))->addWidget(page);
    dialog->resize(size);
    dialog->setWindowTitle(title);
    dialog->show();
    return dialog;
}

void KPluginUiMgr::_showDevTools()
{
    if (m_devTools)
        return m_devTools->activateWindow();
    const QString path = getFilePath("devtools.html");
    if (path.isEmpty())
        return;
    static const LibraryFunction<decltype(corvane_createDevToolsPage)> createPage{
        FeaturesLibrary, "corvane_createDevToolsPage"};
    m_devTools = show(createPage(path), "DevTools", QSize(800, 500));
    connect(m_devTools, &QDialog::finished, this, &KPluginUiMgr::_onDevToolsClose);
}

void KPluginUiMgr::_onDevToolsClose(int)
{
    if (QDialog* const closed = std::exchange(m_devTools, nullptr))
        closed->deleteLater();
}

void KPluginUiMgr::_showJsApiDebugTools()
{
    if (m_debugTools)
        return m_debugTools->activateWindow();
    const QString path = getDebuggerToolsPath();
    if (path.isEmpty())
        return;
    static const LibraryFunction<decltype(corvane_createPluginPage)> createPage{FeaturesLibrary,
                                                                                "corvane_createPluginPage"};
    m_debugTools = show(createPage(path, DebuggerTools), DebuggerTools, QSize(1000, 800));
    connect(m_debugTools, &QDialog::finished, this, &KPluginUiMgr::_onJsApiDebugToolsClose);
}

void KPluginUiMgr::_onJsApiDebugToolsClose(int)
{
    if (QDialog* const closed = std::exchange(m_debugTools, nullptr))
        closed->deleteLater();
}

QString KPluginUiMgr::getFilePath(const QString& name)
{
    const QString path = krt::dirs::halvaneHome() + "/vek/webaddons/" + name;
    return QFile::exists(path) ? path : QString();
}

QString KPluginUiMgr::getDebuggerToolsPath()
{
    KPlugin* const plugin = findPlugin(DebuggerTools);
    if (!plugin || plugin->load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) != KPlugin::Loaded)
        return {};
    const QString path = plugin->resourceFilePath("./index.html");
    return QFile::exists(path) ? path : QString();
}

#include "moc_KPluginUiMgr.cpp"
