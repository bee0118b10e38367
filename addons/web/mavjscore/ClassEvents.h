#pragma once

#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSClassEvents.h"

#include <QObject>
#include <QPointer>

class Core;

// The events of one class of native objects, and the page functions that listen to them.
class ClassEvents final : public IJSClassEvents
{
public:
    explicit ClassEvents(Core& core)
        : m_core(core)
    {}

    HRESULT AddListener(const JSContextEnv& caller, const QString& event,
                        const KJSVariant& callback) override;
    HRESULT RemoveListener(const JSContextEnv& caller, const QString& event,
                           const KJSVariant& callback) override;
    HRESULT Dispatch(const JSContextEnv& scope, const QString& event, const KJSVariantList& data) override;
    HRESULT GetEvents(const JSContextEnv& caller, KJSVariant* result) override;

private:
    struct Listener
    {
        QPointer<QObject> page; // null after the page has been closed
        JSContextEnv caller;
        QString event;
        KJSVariant callback;
    };

    void forgetGonePages();

    Core& m_core;
    std::vector<Listener> m_listeners;
};
