/*
 * Lets Qt read byte arrays as files under paths that begin with "memsvg:". Adding data puts it
 * into a table that all handler objects share, and when Qt asks for such a path, the table's owner
 * creates a read-only engine with the data. Data isn't removed one by one but goes with the last
 * handler object, so one must exist for as long as the paths are in use.
 */
#include "ui/icons/KMemoryFileEngineHandler.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QHash>

#include <private/qabstractfileengine_p.h>

#include <cstring>

namespace {

class KMemoryFileEngine : public QAbstractFileEngine
{
public:
    KMemoryFileEngine(const QString& path, const QByteArray& data)
        : m_path(path)
        , m_data(data)
    {}

    bool open(QIODevice::OpenMode mode) override { return !(mode & QIODevice::WriteOnly); }
    bool close() override { return seek(0); }
    bool flush() override { return true; }
    qint64 size() const override { return m_data.size(); }
    qint64 pos() const override { return m_position; }

    bool seek(qint64 position) override
    {
        if (position < 0 || position > size())
            return false;
        m_position = position;
        return true;
    }

    qint64 read(char* buffer, qint64 maximum) override
    {
        // The position is between 0 and the size, so the count can't be negative. With 10 bytes
        // and position 8, a request for 5 copies 2. At the end it is 0.
        const qint64 count = qBound(qint64(0), maximum, size() - m_position);
        std::memcpy(buffer, m_data.constData() + m_position, size_t(count));
        m_position += count;
        return count;
    }

    qint64 write(const char*, qint64) override { return -1; }

    FileFlags fileFlags(FileFlags) const override
    {
        return ExistsFlag | RootFlag | FileType | ReadOwnerPerm | ReadUserPerm | ReadGroupPerm |
               ReadOtherPerm;
    }

    QString fileName(FileName) const override { return m_path; }
    QDateTime fileTime(FileTime) const override { return QDateTime(); }

private:
    QString m_path;
    QByteArray m_data;
    qint64 m_position = 0;
};

} // namespace

class KMemoryFileEngineHandler::Private : public QAbstractFileEngineHandler
{
public:
    QAbstractFileEngine* create(const QString& path) const override
    {
        // The engine has its own reference to the data, so an open file doesn't depend on the
        // table. Null leaves the path to Qt's other handlers.
        return isMemoryPath(path) ? new KMemoryFileEngine(path, files.value(path)) : nullptr;
    }

    // Returns the handler that all skins share, because Qt only asks the first handler that accepts a path.
    static std::shared_ptr<Private> shared()
    {
        // A shared pointer here would keep the data and the registration with Qt until the program
        // ends.
        static std::weak_ptr<Private> current;
        std::shared_ptr<Private> handler = current.lock();
        if (!handler)
            current = handler = std::make_shared<Private>();
        return handler;
    }

    QHash<QString, QByteArray> files;
};

KMemoryFileEngineHandler::KMemoryFileEngineHandler()
    : d(Private::shared())
{}

KMemoryFileEngineHandler::~KMemoryFileEngineHandler() = default;

QString KMemoryFileEngineHandler::addData(const QByteArray& data)
{
    const QByteArray digest = QCryptographicHash::hash(data, QCryptographicHash::Sha1).toHex();
    // The ending makes SvgIconEngine read the path as a drawing.
    const QString path = QString("memsvg:%1.svg").arg(QString::fromLatin1(digest));
    if (!d->files.contains(path))
        d->files.insert(path, data);
    return path;
}

bool KMemoryFileEngineHandler::isMemoryPath(const QString& path)
{
    return path.startsWith("memsvg:");
}
