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

    // Points that have been used, according to the account's last response.
    qint64 consumed = 0;
    // All points, according to the account's last response.
    qint64 total = 0;
    QString energyRatio; // the remaining points, for example "70%"

    // The last configuration for this place in the user interface.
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

    QString position; // the place where the page shows the points
    corvane::PageCallback configurationCallback;
    corvane::PageCallback privilegeCallback;
    corvane::PageCallback dialogCallback;
    corvane::PageListeners listeners;
};
