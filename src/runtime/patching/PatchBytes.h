/*
 * Gives patchers one way to read from a file or from memory at any position. Reading is const and
 * moves no shared position, so several readers can use one source in turns.
 */
#pragma once

#include "platform/FileDescriptor.h"

#include <QFile>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>

namespace patching {

// The content of a file or a buffer, which can be read from any position.
class Bytes
{
public:
    virtual ~Bytes() = default;
    // Fills out with all of count or returns false. The caller must stay within size(), because
    // MemoryBytes doesn't check.
    virtual bool read(qint64 position, char* out, qint64 count) const = 0;
    qint64 size() const { return m_size; }

protected:
    qint64 m_size = 0;
};

class MemoryBytes : public Bytes
{
public:
    // Doesn't copy the data, which must outlive this object.
    MemoryBytes(const char* data, qint64 size)
        : m_data(data)
    {
        m_size = size;
    }
    bool read(qint64 position, char* out, qint64 count) const override
    {
        std::memcpy(out, m_data + position, std::size_t(count));
        return true;
    }

private:
    const char* const m_data;
};

class FileBytes : public Bytes
{
public:
    // O_NONBLOCK keeps the opening of a pipe without a writer from waiting forever. Such files are
    // then rejected below.
    explicit FileBytes(const QString& path)
        : m_file(::open(QFile::encodeName(path).constData(), O_RDONLY | O_CLOEXEC | O_NONBLOCK))
    {
        struct stat state;
        if (m_file < 0 || ::fstat(m_file, &state) != 0)
            return;
        m_isOpen = S_ISREG(state.st_mode);
        m_size = state.st_size;
        if (!m_isOpen)
            errno = EISDIR;
    }
    bool isOpen() const { return m_isOpen; }
    bool read(qint64 position, char* out, qint64 count) const override
    {
        while (count > 0) {
            const ssize_t got = ::pread(m_file, out, std::size_t(count), position);
            // An interrupted call is repeated. A result of 0 means that the file ended early,
            // which is an error here.
            if (got <= 0 && !(got < 0 && errno == EINTR))
                return false;
            const qint64 step = std::max<qint64>(got, 0);
            position += step;
            out += step;
            count -= step;
        }
        return true;
    }

private:
    const platform::FileDescriptor m_file;
    bool m_isOpen = false;
};

} // namespace patching
