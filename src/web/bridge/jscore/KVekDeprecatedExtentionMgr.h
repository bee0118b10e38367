#pragma once

#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

#include <QStringList>

// The native objects that old pages expect directly in "Application". Accepts only the names that those
// pages use.
class CORVANE_EXPORT KVekDeprecatedExtentionMgr final : public KVekExtentionMgrImpl
{
public:
    static KVekDeprecatedExtentionMgr& getInstance();

    HRESULT AddObject(const QString& name, JSApiFunc create, IJSApiBrowsersGroup* group = nullptr) override;
};

CORVANE_EXPORT const QStringList& GetDeprecatedExtentionNames();
