#pragma once

#include "platform/PerApplication.h"
#include "platform/UseLock.h"

#include <QObject>

// The folder in which the suite prepares what users send along with their feedback. The last program that has
// sent something from it removes it when it ends.
class UploadCache : public QObject
{
public:
    explicit UploadCache(QObject* parent);

    static QString folder();

    // Other programs leave it alone until this one ends.
    void use();

private:
    void checkRemoveUploadCache();

    platform::UseLock m_lock;
};
