#include "services/domains/ground/KxConfigInfoAsynWriter.h"

#include "platform/WholeFile.h"
#include "services/domains/ground/KxConfigRWGuard.h"

KxConfigInfoAsynWriter::KxConfigInfoAsynWriter(const QByteArray& data, const QString& path,
                                               std::unique_ptr<KxConfigRWGuard> guard)
    : m_data(data)
    , m_path(path)
    , m_guard(std::move(guard))
{}

KxConfigInfoAsynWriter::~KxConfigInfoAsynWriter() = default;

void KxConfigInfoAsynWriter::doRun()
{
    if (!m_guard->tryLock())
        return;
    platform::writeWholeFile(m_path, m_data);
    m_guard->unlock();
}

#include "moc_KxConfigInfoAsynWriter.cpp"
