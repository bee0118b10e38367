#pragma once

#include "platform/Export.h"

#include <QObject>

class KAppContext;
class QWidget;

// Gets what a KAppProxyFrameWidget shows. This one has nothing.
class CORVANE_EXPORT KAppAbstractLoader : public QObject
{
    Q_OBJECT

public:
    explicit KAppAbstractLoader(QObject* parent = nullptr)
        : QObject(parent)
    {}

    virtual void setAppId(const QString& /*appId*/) {}
    // As KAppObj::load. The outcome comes by signal, also from within this call.
    virtual void load(bool /*force*/, bool /*localOnly*/) {}
    // Null where there is none. It belongs to the parent.
    virtual QWidget* createTargetWidget(QWidget* /*parent*/, const KAppContext& /*context*/)
    {
        return nullptr;
    }
    virtual bool isFinished() const { return false; }

Q_SIGNALS:
    // From 0 to 1.
    void loadProgress(double part);
    void loadFinished(bool ok);
};
