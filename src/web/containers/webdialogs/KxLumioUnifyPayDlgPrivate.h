#pragma once

#include "net/INetworkManager.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

#include <QPointer>

struct KxLumioUnifyPayDlg::Private
{
    QString pageAddress; // URL with the common parameters; empty for windows that pages open
    QPointer<QWidget> toolbar;
    std::unique_ptr<INetworkManager> network;
    QVariantMap mergeConfig;
    qint64 startTime = 0;
    qint64 browserCreatedTime = 0;
    bool hasToolbar = false;
    bool isTimeOver = false;
    bool isScriptReady = false;
    bool isClosing = false;
};
