#pragma once

#include "assistant/jsapi/KxAiEnergyHandler.h"
#include "assistant/jsapi/PageCallback.h"
#include "web/jsapi/PageListeners.h"

struct KxAiEnergyHandler::Private
{
    explicit Private(KxWebViewAsynJSObject* page)
        : listeners(page)
    {}

    qint64 remaining() const { return total - consumed; }

    // From the last answer of the account.
    qint64 consumed = 0;
    qint64 total = 0;
    QString energyRatio; // what is left: "70%"

    // From the last configuration.
    QJsonObject orrinConfig;
    QVariantMap stateInfo;
    QVariantMap clickInfo;
    QVariantMap hoverInfo;
    QVariantMap consumeTip;
    QVariantMap topLimit;
    QVariantMap midLimit;
    QVariantMap lowLimit;
    QVariantMap limitBtn;
    QVariantMap showPosition;
    double highValue = 0;
    double midValue = 0;
    double lowValue = 0;

    QString position; // where the page shows the points
    corvane::PageCallback configurationCallback;
    corvane::PageCallback privilegeCallback;
    corvane::PageCallback dialogCallback;
    corvane::PageListeners listeners;
};
