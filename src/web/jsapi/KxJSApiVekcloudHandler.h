#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QMap>

#include <functional>

// "common.vekcloud": opens files of the cloud for pages, has the cloud service show its dialogs, and tells
// which of its features there are.
class CORVANE_EXPORT KxJSApiVekcloudHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    // Of a feature and what counts without an answer.
    using Predicate = std::function<bool(const QString& feature, bool usual)>;

    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

    // Whoever offers a feature answers for it; for others the product's switch of the name counts.
    void setFeatureSupport(const QString& feature, Predicate predicate);

public Q_SLOTS:
    void showFileShareDlg(KxWebViewJSContext& context);
    void showFileSaveAsDlg(KxWebViewJSContext& context);
    void sendFileToMyDevice(KxWebViewJSContext& context);
    void isSupportSendFileToMyDevice(KxWebViewJSContext& context);
    virtual void openCloudFile(KxWebViewJSContext& context);
    // For hosts that have such windows.
    virtual void collaborationNotify(KxWebViewJSContext& context);
    virtual void closeShareWindow(KxWebViewJSContext& context);
    virtual void checkCloudFeatureSupport(KxWebViewJSContext& context);
    virtual void checkFeatureSupport(KxWebViewJSContext& context);

private:
    QMap<QString, Predicate> m_features;
    QMap<QString, KxWebViewJSContext>
        m_sending; // the calls that the cloud service hasn't answered, keyed by ID
};
