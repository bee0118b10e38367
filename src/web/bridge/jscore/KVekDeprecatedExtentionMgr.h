#pragma once

#include "web/bridge/jscore/KVekExtentionMgrImpl.h"

#include <QStringList>

// Objects that old pages expect right in "Application". New ones belong elsewhere: only the old names are
// taken.
class CORVANE_EXPORT KVekDeprecatedExtentionMgr final : public KVekExtentionMgrImpl
{
public:
    static KVekDeprecatedExtentionMgr& getInstance();

    HRESULT AddObject(const QString& name, JSApiFunc create, IJSApiBrowsersGroup* group = nullptr) override;
};

CORVANE_EXPORT const QStringList& GetDeprecatedExtentionNames();
