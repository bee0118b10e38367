#pragma once

#include "assistant/KCopilotEntryManager.h"
#include "assistant/KCopilotManager.h"

#include <QSet>

// The gallery's assistant. Its dock panel requests the text of a window with the event "event_get_document",
// and sends "event_release_document" when it doesn't need the window any more.
class AssistantManager final : public KCopilotManager
{
    Q_OBJECT

public:
    bool createCopilot(const QString& copilotId, const QVariantMap& parameters,
                       const CopilotNotify& creator) override;
    bool isSupportKdcData() override { return true; }
    void fetchKdcData(const QString& taskId, const QJsonObject& request, const QString& businessName,
                      const CopilotNotify& target) override;
    void stopGetKdcData(const QString& taskId) override;
    void notifySorrelDockPanel(const QJsonObject& message, const QString& businessName,
                               KxMainWindow* window) override;
    void recvSorrelDockPanelMsg(const QJsonObject& message, const QString& businessName) override;
    KxMainWindow* getMainWindowByDocInfo(const CopilotDocInfo& document) override;

private:
    QSet<QString> m_fetching; // task IDs
};

// Manages the assistant's entries, which the entry add-on creates.
class AssistantEntryManager final : public KCopilotEntryManager
{
    Q_OBJECT

public:
    bool checkGlobalEntryVisible(const QVariantMap& parameters) override;
};
