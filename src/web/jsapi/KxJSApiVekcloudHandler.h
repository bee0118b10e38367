#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QMap>

#include <functional>

// Handles "common.vekcloud": opens cloud files and dialogs of the cloud service, and returns which features
// are available.
class CORVANE_EXPORT KxJSApiVekcloudHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    // Returns whether the feature is available. `usual` is the page's default value.
    using Predicate = std::function<bool(const QString& feature, bool usual)>;

    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

    // Sets the function that decides whether the feature is available. For other features, the product's
    // switch of that name decides.
    void setFeatureSupport(const QString& feature, Predicate predicate);

public Q_SLOTS:
    void showFileShareDlg(KxWebViewJSContext& context);
    void showFileSaveAsDlg(KxWebViewJSContext& context);
    void sendFileToMyDevice(KxWebViewJSContext& context);
    void isSupportSendFileToMyDevice(KxWebViewJSContext& context);
    virtual void openCloudFile(KxWebViewJSContext& context);
    // Has no effect. Hosts with a window for collaboration override it.
    virtual void collaborationNotify(KxWebViewJSContext& context);
    // Has no effect. Hosts with a window for sharing override it.
    virtual void closeShareWindow(KxWebViewJSContext& context);
    virtual void checkCloudFeatureSupport(KxWebViewJSContext& context);
    virtual void checkFeatureSupport(KxWebViewJSContext& context);

private:
    QMap<QString, Predicate> m_features;
};
