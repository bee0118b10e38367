#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QMap>
#include <QObject>
#include <QPointer>
#include <QSet>

class KCustomUi_Base;
class KCustomUi_CustomUIBase;
class KPluginEntryMgr;
class QDialog;

// Registers the objects with which programs let plug-ins add user interface, and the user interface that
// plug-ins have added. Doesn't take ownership of them; they can be deleted at any time. Also opens two tools
// for developers of pages. Owned by the plug-in manager. GUI thread only.
class CORVANE_EXPORT KPluginUiMgr : public QObject
{
    Q_OBJECT

public:
    explicit KPluginUiMgr(QObject* parent);
    ~KPluginUiMgr() override;

    // Registers the handler for its host, and replaces the host's previous one.
    void setCustomUiHandler(KCustomUi_Base* handler);
    KCustomUi_Base* getCustomUiHandler(const QString& hostName) const;
    QList<KCustomUi_Base*> getCustomUiHandlerList() const;

    void setCustomUI(const QString& name, KCustomUi_CustomUIBase* customUi);
    QSet<KCustomUi_CustomUIBase*> getCustomUIs(const QString& name) const;
    // Adds all user interface of plug-ins to another window.
    void copyCustomUi(QObject* target);
    // Removes all user interface of plug-ins from another window.
    void removeCustomUi(QObject* target);

    void setRunSuccPlugin(const QString& name);
    // Creates the user interface that the catalogue of the suite's components describes.
    void load();
    // Adds shortcuts for the developer tools to `widget`'s window: Alt+F12, and Ctrl+Alt+F12 or
    // Ctrl+Alt+Shift+F12. They have no effect if the tools aren't installed.
    void bindShortCut(QWidget* widget);

protected Q_SLOTS:
    void _showDevTools();
    void _onDevToolsClose(int result);
    void _showJsApiDebugTools();
    void _onJsApiDebugToolsClose(int result);

private:
    static QString getFilePath(const QString& name);
    static QString getDebuggerToolsPath();
    QDialog* show(QWidget* page, const QString& title, const QSize& size);

    QStringList m_runSucceeded;
    QHash<QString, QPointer<KCustomUi_Base>> m_handlers;
    QMap<QString, QList<QPointer<KCustomUi_CustomUIBase>>> m_customUis;
    QPointer<QDialog> m_devTools;
    QPointer<QDialog> m_debugTools;
    KPluginEntryMgr* const m_entries;
};
