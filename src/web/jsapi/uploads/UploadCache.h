#pragma once

#include "platform/PerApplication.h"
#include "platform/UseLock.h"

#include <QObject>

// The folder for files that are sent with the user's feedback. When the last program that has used it ends,
// the folder is deleted.
class UploadCache : public QObject
{
public:
    explicit UploadCache(QObject* parent);

    static QString folder();

    // Keeps other programs from deleting the folder until this program ends.
    void use();

private:
    void checkRemoveUploadCache();

    platform::UseLock m_lock;
};
