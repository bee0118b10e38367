#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>
#include <QSharedPointer>
#include <QVariantMap>

class QLibrary;
class QWidget;

// Starts functions of the AI assistant that links request, immediately or when the add-on is available. Only
// the latest request is stored. GUI thread only.
class CORVANE_EXPORT KAIFuncCaller : public QObject
{
    Q_OBJECT

public:
    explicit KAIFuncCaller(QObject* parent = nullptr);
    ~KAIFuncCaller() override;

    // Starts a function. In runParameters, "ai_func_key" is the function and "entry_id" the entry that
    // requests it. "plugin_name" is the plug-in that performs the function; if it is missing, the add-on
    // chooses one.
    void deeplinkCallAIFunc(QWidget* mainWindow, const QVariantMap& runParameters);

private:
    void onPluginInstanceRegisted(const QString& pluginName);
    void triggerCopilot(QWidget* mainWindow, const QVariantMap& runParameters);

    QPointer<QWidget> m_mainWin;
    QVariantMap m_runParams;
    QSharedPointer<QLibrary> m_library; // of the add-on
};
