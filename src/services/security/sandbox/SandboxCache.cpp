#include "services/security/sandbox/SandboxCache.h"

#include "core/DataFolders.h"
#include "platform/HardwareIdentity.h"
#include "platform/WholeFile.h"
#include "platform/krt/kcmc.h"
#include "runtime/ciphers/KAesEncrypt.h"

#include <QFile>

#include <cerrno>
#include <cstdlib>
#include <limits>

namespace corvane {

namespace {

constexpr char FileName[] = "configuration";
constexpr int EnableIndex = 0;
constexpr int Value5Index = 5;
constexpr int Value6Index = 6;
constexpr int Value7Index = 7;
constexpr int PinnedIndex = 8;

QString sandboxDataPath(const QString& fileName)
{
    return appDataDir() + "/sandbox/" + fileName;
}

std::string cipherValue(const char* name)
{
    return krt::kcmc::value("SandboxCache", name).toStdString();
}

// Returns the addresses in the format "0:26:43:170:187:204".
QStringList adapterAddresses()
{
    QStringList addresses;
    for (const platform::NetworkAdapter& adapter : platform::HardwareIdentity().networkAdapters()) {
        QStringList numbers;
        for (const char byte : adapter.address)
            numbers << QString::number(uchar(byte));
        addresses << numbers.join(':');
    }
    return addresses;
}

bool isOfThisMachine(const QString& token)
{
    const QStringList addresses = adapterAddresses();
    return addresses.contains(token) || (token.isEmpty() && addresses.isEmpty());
}

std::optional<qint64> parseNumber(const std::string& text)
{
    char* end = nullptr;
    errno = 0;
    const long long number = std::strtoll(text.c_str(), &end, 10);
    return end == text.c_str() || errno == ERANGE ? std::nullopt : std::optional<qint64>(number);
}

std::optional<qint32> parseSmallNumber(const std::string& text)
{
    using Limits = std::numeric_limits<qint32>;
    const std::optional<qint64> number = parseNumber(text);
    return number && *number >= Limits::min() && *number <= Limits::max()
               ? std::optional<qint32>(qint32(*number))
               : std::nullopt;
}

void takeToken(const std::string& token, SandboxConfig& configuration)
{
    const size_t equals = token.find('=');
    const std::optional<qint32> index = parseSmallNumber(token.substr(0, equals));
    const std::string value = equals == std::string::npos ? token : token.substr(equals + 1);
    if (!index)
        return;
    for (const auto& [number, field] :
         {std::pair(Value5Index, &SandboxConfig::value5), std::pair(Value6Index, &SandboxConfig::value6),
          std::pair(PinnedIndex, &SandboxConfig::pinned)}) {
        if (number == *index)
            configuration.*field = parseSmallNumber(value).value_or(configuration.*field);
    }
    if (*index == Value7Index)
        configuration.value7 = parseNumber(value).value_or(configuration.value7);
    if (*index == EnableIndex)
        configuration.enable = value == "true";
    for (const SandboxSwitch& entry : SandboxSwitches) {
        if (entry.index == *index)
            configuration.*entry.field = value == "true";
    }
    for (const SandboxList& entry : SandboxLists) {
        if (entry.index == *index)
            configuration.*entry.field = QString::fromStdString(value).split(',', Qt::SkipEmptyParts);
    }
}

} // namespace

std::string serializeSandboxConfig(const SandboxConfig& configuration)
{
    const auto token = [](int index, const QString& value) {
        return QString("%1=%2;").arg(index).arg(value);
    };
    const auto word = [](bool isOn) { return isOn ? QString("true") : QString("false"); };
    QString text = adapterAddresses().value(0) + ';' + token(EnableIndex, word(configuration.enable));
    for (const SandboxSwitch& entry : SandboxSwitches)
        text += token(entry.index, word(configuration.*entry.field));
    text += token(Value5Index, QString::number(configuration.value5));
    text += token(Value6Index, QString::number(configuration.value6));
    text += token(Value7Index, QString::number(configuration.value7));
    text += token(PinnedIndex, QString::number(configuration.pinned));
    for (const SandboxList& entry : SandboxLists) {
        QString list;
        for (const QString& item : configuration.*entry.field) {
            // Items with a semicolon are left out, because it separates tokens.
            if (!item.contains(';'))
                list += item + ',';
        }
        text += token(entry.index, list);
    }
    return text.toStdString();
}

std::optional<SandboxConfig> parseSandboxConfig(const std::string& text)
{
    size_t end = text.find(';');
    if (!isOfThisMachine(QString::fromStdString(text.substr(0, end))))
        return std::nullopt;
    SandboxConfig configuration;
    while (end != std::string::npos) {
        const size_t start = end + 1;
        end = text.find(';', start);
        takeToken(text.substr(start, end - start), configuration);
    }
    return configuration;
}

bool writeSandboxCache(const SandboxConfig& configuration)
{
    const std::string bytes =
        aesEncryptCbcFilter(cipherValue("Key"), cipherValue("Iv"), serializeSandboxConfig(configuration));
    return !bytes.empty() &&
           platform::writeWholeFile(sandboxDataPath(FileName), QByteArray::fromStdString(bytes));
}

SandboxConfig readSandboxCache()
{
    QFile file(sandboxDataPath(FileName));
    if (!file.open(QFile::ReadOnly))
        return {};
    const std::string text =
        aesDecryptCbcFilter(cipherValue("Key"), cipherValue("Iv"), file.readAll().toStdString());
    return parseSandboxConfig(text).value_or(SandboxConfig());
}

} // namespace corvane
