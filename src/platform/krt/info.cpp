#include "platform/krt/info.h"

#include "platform/OperatingSystem.h"
#include "platform/PathInside.h"
#include "platform/krt/dirs.h"
#include "platform/krt/product.h"

#include <QDir>
#include <QSysInfo>

#include <algorithm>
#include <mutex>

#include <elf.h>
#include <link.h>

namespace krt::info {

namespace {

std::mutex versionMutex;

// Looks for the number that the linker gave this library. Called for each library of the process until it
// answers 1.
int findBuildId(dl_phdr_info* library, size_t, void* result)
{
    const auto own = reinterpret_cast<ElfW(Addr)>(&findBuildId);
    const auto* first = library->dlpi_phdr;
    const auto* last = first + library->dlpi_phnum;
    const bool isOurs = std::any_of(first, last, [&](const ElfW(Phdr) & part) {
        const ElfW(Addr) start = library->dlpi_addr + part.p_vaddr;
        return part.p_type == PT_LOAD && own >= start && own < start + part.p_memsz;
    });
    if (!isOurs)
        return 0;
    for (const auto* part = first; part != last; ++part) {
        const auto* position = reinterpret_cast<const char*>(library->dlpi_addr + part->p_vaddr);
        const auto* end = position + part->p_memsz;
        while (part->p_type == PT_NOTE && position < end) {
            const auto* note = reinterpret_cast<const ElfW(Nhdr)*>(position);
            const auto padded = [](size_t size) { return (size + 3) & ~size_t(3); };
            const char* content = position + sizeof *note + padded(note->n_namesz);
            if (note->n_type == NT_GNU_BUILD_ID) {
                *static_cast<QByteArray*>(result) = QByteArray(content, int(note->n_descsz));
                return 1;
            }
            position = content + padded(note->n_descsz);
        }
    }
    return 1;
}

QString& givenVersion()
{
    static auto* version = new QString;
    return *version;
}

} // namespace

QString version()
{
    {
        std::lock_guard lock(versionMutex);
        if (!givenVersion().isEmpty())
            return givenVersion();
    }
    return product::value("Product", "Version").toString();
}

void setVersion(const QString& version)
{
    std::lock_guard lock(versionMutex);
    givenVersion() = version;
}

int versionCompare(const QString& first, const QString& second)
{
    const QStringList firstParts = first.split('.');
    const QStringList secondParts = second.split('.');
    for (int i = 0; i < std::max(firstParts.size(), secondParts.size()); ++i) {
        const quint64 a = firstParts.value(i).trimmed().toULongLong();
        const quint64 b = secondParts.value(i).trimmed().toULongLong();
        if (a != b)
            return a < b ? -1 : 1;
    }
    return 0;
}

QString buildId()
{
    constexpr int longest = 13;
    static const QString id = [] {
        QByteArray found;
        ::dl_iterate_phdr(findBuildId, &found);
        return QString::fromLatin1(found.toHex().left(longest));
    }();
    return id;
}

bool isInstallPerUser()
{
    return platform::liesInside(dirs::app(), QDir::homePath());
}

QString osArch()
{
    return QSysInfo::currentCpuArchitecture();
}

QString osName()
{
    return platform::operatingSystem().name;
}

QString osNameTemporary()
{
    return QSysInfo::prettyProductName();
}

} // namespace krt::info
