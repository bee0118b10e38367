#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QRunnable>

namespace corvane {

// A work item of KThreadPool. The pool deletes it after its run while QRunnable::autoDelete() is true, and
// when it drops it unrun while canAutoDelete() is true: an item that someone else owns says false to both.
class CORVANE_EXPORT KRunnable : public QObject, public QRunnable
{
    Q_OBJECT

public:
    explicit KRunnable(QObject* parent = nullptr);
    ~KRunnable() override;

    virtual bool canAutoDelete();
};

} // namespace corvane
