#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QRunnable>

namespace corvane {

// A work item for KThreadPool. The pool deletes it after its run if autoDelete() returns true. If the pool
// drops it before it has run, canAutoDelete() decides. If somebody else owns the item, both must return
// false.
class CORVANE_EXPORT KRunnable : public QObject, public QRunnable
{
    Q_OBJECT

public:
    explicit KRunnable(QObject* parent = nullptr);
    ~KRunnable() override;

    // Returns whether the pool deletes the item if it drops it.
    virtual bool canAutoDelete();
};

} // namespace corvane
