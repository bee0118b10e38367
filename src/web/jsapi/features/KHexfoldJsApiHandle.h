#pragma once

#include "platform/kbase/IUnknown.h"
#include "web/engine/host/ScriptValues.h"

#include <QObject>

// Implements the functions with which pages read the remote configuration. GUI thread only.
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

    // Returns a module's values as JSON, or an empty string if there are none. If projectId is below 1, the
    // default project is used.
    static QString moduleDataText(qint64 projectId, qint64 id);
    // Returns the values of the group's first module as JSON, or an empty string if there are none.
    static QString mostApplicableText(qint64 projectId, qint64 groupId);
};
