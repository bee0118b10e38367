#pragma once

#include "platform/Export.h"

#include <QObject>

class KAppContext;
class QWidget;

// The base class of objects that load the content of a KAppProxyFrameWidget. This implementation has no
// content.
class CORVANE_EXPORT KAppAbstractLoader : public QObject
{
    Q_OBJECT

public:
    explicit KAppAbstractLoader(QObject* parent = nullptr)
        : QObject(parent)
    {}

    virtual void setAppId(const QString& /*appId*/) {}
    // Starts to load, with parameters as for KAppObj::load(). loadFinished() may be emitted before the call
    // returns.
    virtual void load(bool /*force*/, bool /*localOnly*/) {}
    // Returns a new widget, owned by parent, or null if there is none.
    virtual QWidget* createTargetWidget(QWidget* /*parent*/, const KAppContext& /*context*/)
    {
        return nullptr;
    }
    virtual bool isFinished() const { return false; }

Q_SIGNALS:
    // Emitted while the content is being loaded. `part` is from 0 to 1.
    void loadProgress(double part);
    void loadFinished(bool ok);
};
