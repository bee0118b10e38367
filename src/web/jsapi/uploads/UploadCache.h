#pragma once

#include "platform/PerApplication.h"
#include "platform/UseLock.h"

#include <QObject>

// The folder for files that are sent with the user's feedback. When the last program ends that has
// shown a page, the folder is deleted.
class UploadCache : public QObject
{
public:
    explicit UploadCache(QObject* parent);

    static QString folder();

private:
    void checkRemoveUploadCache();

    platform::UseLock m_lock;
};
