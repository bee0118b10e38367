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

// Who lets plug-ins bring user interface into this program, and what they have brought. It keeps neither:
// both may go at any time. Also two tools for those who write pages. GUI thread; the plug-in manager owns it.
class CORVANE_EXPORT KPluginUiMgr : public QObject
{
    Q_OBJECT

public:
    explicit KPluginUiMgr(QObject* parent);
    ~KPluginUiMgr() override;

    // One for each host; the last counts.
    void setCustomUiHandler(KCustomUi_Base* handler);
    KCustomUi_Base* getCustomUiHandler(const QString& hostName) const;
    QList<KCustomUi_Base*> getCustomUiHandlerList() const;

    void setCustomUI(const QString& name, KCustomUi_CustomUIBase* customUi);
    QSet<KCustomUi_CustomUIBase*> getCustomUIs(const QString& name) const;
    // All of them, for another window and away from it.
    void copyCustomUi(QObject* target);
    void removeCustomUi(QObject* target);

    void setRunSuccPlugin(const QString& name);
    // What the catalogue of the suite's parts describes.
    void load();
    // In the widget's window, Alt+F12 and Ctrl+Alt+F12 open the tools, as far as they are installed.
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
