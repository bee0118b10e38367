#pragma once

#include "platform/Export.h"

#include <QObject>

class IKSearchAppHandler;
class IKSearchFileHandler;
class IKSearchUtilHandler;

// What searches in this program's apps, files and functions. A host that can search derives from this and
// returns its object from KCoreApplication::searchHandlerMgr(); this class itself has no handlers.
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
