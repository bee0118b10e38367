#pragma once

#include "runtime/threads/KAsyncTask.h"

#include <memory>

class KxConfigRWGuard;

// Writes the cached copy of the ground configuration, unless another program is writing it.
class KxConfigInfoAsynWriter : public corvane::KAsyncTask
{
    Q_OBJECT

public:
    KxConfigInfoAsynWriter(const QByteArray& data, const QString& path,
                           std::unique_ptr<KxConfigRWGuard> guard);
    ~KxConfigInfoAsynWriter() override;

    void doRun() override;

private:
    const QByteArray m_data;
    const QString m_path;
    const std::unique_ptr<KxConfigRWGuard> m_guard;
};
