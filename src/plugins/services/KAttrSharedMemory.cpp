#include "plugins/services/KAttrSharedMemory.h"

#include "core/UsageEvents.h"
#include "platform/SharedMemory.h"
#include "platform/krt/KProcessLock.h"
#include "plugins/services/KPluginAttrQuerier.h"

#include <QCoreApplication>
#include <QJsonDocument>
#include <QJsonObject>

#include <cerrno>
#include <cstring>
#include <mutex>

using platform::SharedMemory;

namespace {

constexpr char Key[] = "{28859E21-4056-4B4A-B386-751C8DFB18ED}";
constexpr int Size = 51200;
constexpr char Separator[] = "||";

struct Member
{
    const char* name;
    QString Attribute::*field;
};
constexpr Member Members[] = {
    {"name", &Attribute::name},
    {"version", &Attribute::version},
    {"type", &Attribute::type},
    {"mode", &Attribute::mode},
    {"host", &Attribute::host},
    {"url", &Attribute::url},
    {"desc", &Attribute::desc},
    {"fallback_version", &Attribute::fallback_version},
    {"feature_list", &Attribute::feature_list},
    {"depend_list", &Attribute::depend_list},
};

QByteArray attrToJson(const Attribute& attribute, int state)
{
    QJsonObject record{{"state", state}};
    for (const auto& [name, field] : Members)
        record.insert(name, attribute.*field);
    // Records are separated by bars, so bars in values are escaped.
    return QJsonDocument(record).toJson(QJsonDocument::Compact).replace('|', "\\u007c");
}

KAttrSharedMemory::Record attrFromJson(const QByteArray& text)
{
    const QJsonObject json = QJsonDocument::fromJson(text).object();
    KAttrSharedMemory::Record record;
    for (const auto& [name, field] : Members)
        record.attribute.*field = json[name].toString();
    record.state = json["state"].toInt(-1);
    return record;
}

QList<QByteArray> pieces(const QByteArray& text)
{
    QList<QByteArray> all;
    for (int from = 0, to = 0; from < text.size(); from = to + int(std::strlen(Separator))) {
        to = text.indexOf(Separator, from);
        if (to < 0)
            to = text.size();
        if (to > from)
            all << text.mid(from, to - from);
    }
    return all;
}

QByteArray textIn(SharedMemory& memory)
{
    const char* const start = memory.view();
    return start ? QByteArray(start, int(qstrnlen(start, uint(memory.size())))) : QByteArray();
}

bool isSame(const QString& one, const QString& other)
{
    return one.compare(other, Qt::CaseInsensitive) == 0;
}

// Locks one program's list for reading or writing, in all processes.
class Lock
{
public:
    explicit Lock(const QString& host)
        : m_lock(_XCreateKProcessLockInstance((Key + host + "_Lock").toUtf8()))
        , m_guard(*m_lock)
    {}

private:
    const std::unique_ptr<IKProcessLockInstance> m_lock;
    const std::lock_guard<IKProcessLockInstance> m_guard;
};

void report(const QString& message)
{
    KPluginAttrQuerier::log(message);
    corvane::postUsageEvent("corvane_kpluginmgr_kplugin_memorymsg", {{"message", message}});
}

} // namespace

struct KAttrSharedMemory::Private
{
    std::unique_ptr<SharedMemory> own;
};

KAttrSharedMemory::KAttrSharedMemory(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KAttrSharedMemory::~KAttrSharedMemory() = default;

QList<KAttrSharedMemory::Record> KAttrSharedMemory::recordsOf(const QString& host) const
{
    const auto memory = SharedMemory::open(Key + host, SharedMemory::Storage::Memory);
    if (!memory) {
        if (errno != ENOENT)
            report("open failed.error=" + qt_error_string(errno));
        return {};
    }
    const Lock lock(host);
    memory->completeWrite();
    QList<Record> records;
    for (const QByteArray& piece : pieces(textIn(*memory)))
        records << attrFromJson(piece);
    return records;
}

bool KAttrSharedMemory::getPluginAttrBySharedMemory(const QString& host, const QString& name,
                                                    Attribute& attribute) const
{
    for (const Record& record : recordsOf(host)) {
        if (!isSame(record.attribute.name, name))
            continue;
        attribute = record.attribute;
        KPluginAttrQuerier::log(QString("find attr from memory succeed,plugin:%1,version:%2,state:%3")
                                    .arg(attribute.name, attribute.version, QString::number(record.state)));
        return true;
    }
    return false;
}

bool KAttrSharedMemory::writeToSharedMemory(const Attribute& attribute, int state)
{
    const QString host = QCoreApplication::applicationName();
    const Lock lock(host);
    // Another process of the same program may have created the memory already.
    if (!d->own)
        d->own = SharedMemory::create(Key + host, SharedMemory::Storage::Memory, Size);
    if (!d->own) {
        report("create failed.error=" + qt_error_string(errno));
        return false;
    }
    d->own->completeWrite();
    QList<QByteArray> records = pieces(textIn(*d->own));
    const auto known = std::find_if(records.begin(), records.end(), [&](const QByteArray& piece) {
        const Attribute other = attrFromJson(piece).attribute;
        return isSame(other.name, attribute.name) && isSame(other.version, attribute.version);
    });
    if (known != records.end() && attrFromJson(*known).state >= state)
        return true;

    const QByteArray record = attrToJson(attribute, state);
    if (record.size() >= Size)
        return false;
    if (known == records.end())
        records << record;
    else
        *known = record;
    QByteArray text = records.join(Separator);
    if (text.size() >= Size) {
        report("memory is full");
        text = record;
    }
    return d->own->writeWhole(text.constData(), text.size() + 1, 0) == text.size() + 1;
}

void KAttrSharedMemory::clear()
{
    d->own.reset();
}

#include "moc_KAttrSharedMemory.cpp"
