#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <QObject>

// Answers what pages ask of the remote configuration. On the GUI thread.
class KHexfoldJsApiHandle : public QObject
{
public:
    using Function = HRESULT (KHexfoldJsApiHandle::*)(const JSContextEnv& page,
                                                      const JSApiArguments& arguments, KJSVariant& result,
                                                      KJSVariant& error);

    static KHexfoldJsApiHandle& instance();

    HRESULT addWatch(const JSContextEnv& page, const JSApiArguments& arguments, KJSVariant& result,
                     KJSVariant& error);
    HRESULT getData(const JSContextEnv& page, const JSApiArguments& arguments, KJSVariant& result,
                    KJSVariant& error);
    HRESULT getMostApplicableDataUnderModuleGroup(const JSContextEnv& page, const JSApiArguments& arguments,
                                                  KJSVariant& result, KJSVariant& error);
    HRESULT getHexfoldConfig(const JSContextEnv& page, const JSApiArguments& arguments, KJSVariant& result,
                             KJSVariant& error);
    HRESULT subscribeMostApplicableDataUnderModuleGroup(const JSContextEnv& page,
                                                        const JSApiArguments& arguments, KJSVariant& result,
                                                        KJSVariant& error);
    HRESULT translateContext(const JSContextEnv& page, const JSApiArguments& arguments, KJSVariant& result,
                             KJSVariant& error);
    HRESULT i18nFieldName(const JSContextEnv& page, const JSApiArguments& arguments, KJSVariant& result,
                          KJSVariant& error);

    // A module's values as JSON text; empty without any. Below 1 the default project is meant.
    static QString moduleDataText(qint64 projectId, qint64 id);
    // Those of a group's first module.
    static QString mostApplicableText(qint64 projectId, qint64 groupId);
};
