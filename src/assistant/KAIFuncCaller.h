#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>
#include <QVariantMap>

class QLibrary;
class QWidget;

// Starts what a link asks of the AI assistant, at once or when its add-on is there. The latest request waits.
// GUI thread.
class CORVANE_EXPORT KAIFuncCaller : public QObject
{
    Q_OBJECT

public:
    explicit KAIFuncCaller(QObject* parent = nullptr);
    ~KAIFuncCaller() override;

    // The parameters name the function ("ai_func_key") and where it was asked for ("entry_id"); "plugin_name"
    // is who does it, unless the add-on is to say.
    void deeplinkCallAIFunc(QWidget* mainWindow, const QVariantMap& runParameters);

private:
    void onPluginInstanceRegisted(const QString& pluginName);
    void triggerCopilot(QWidget* mainWindow, const QVariantMap& runParameters);

    QPointer<QWidget> m_mainWin;
    QVariantMap m_runParams;
    QSharedPointer<QLibrary> m_library; // of the add-on
};
