#pragma once

#include "platform/Export.h"

#include <QObject>

class IKSearchAppHandler;
class IKSearchFileHandler;
class IKSearchUtilHandler;

// The objects that search in this program's apps, files and functions. A host that supports this must derive
// a class and return its object from KCoreApplication::searchHandlerMgr(). This implementation has none.
class CORVANE_EXPORT KSearchHandlerMgr : public QObject
{
    Q_OBJECT

public:
    explicit KSearchHandlerMgr(QObject* parent = nullptr)
        : QObject(parent)
    {}

    virtual IKSearchAppHandler* getAppHandler() { return nullptr; }
    virtual IKSearchFileHandler* getFileHandler() { return nullptr; }
    virtual IKSearchUtilHandler* getUtilHandler() { return nullptr; }
};
