// Signs the files of plug-ins. See usage below.

#include "platform/Diagnostics.h"
#include "platform/IniFormat.h"
#include "platform/WholeFile.h"
#include "platform/krt/kcodec.h"
#include "plugins/instance/KSignature.h"

#include <QDir>
#include <QFile>
#include <QMap>

#include <cstdio>

namespace {

constexpr char Usage[] =
    "sign keys FILE                 creates new pairs of keys\n"
    "sign package KEYS FILE...      appends a signature to packages and libraries\n"
    "sign libraries KEYS FOLDER...  writes \"md5.ini\", a signed list of a folder's libraries\n"
    "\n"
    "A file of keys has two sections. Copy [Signatures] to the product file, so that the product trusts the\n"
    "signed files. Keep [Private] secret. tools/signing/development.ini is only for development: its "
    "private\n"
    "keys are public, so never use them in a product that you publish.\n";

using Keys = QMap<QString, QString>;

int fail(const QString& message)
{
    std::fprintf(stderr, "sign: %s\n", qPrintable(message));
    return 1;
}

Keys readPrivateKeys(const QString& path)
{
    Keys keys;
    QFile file(path);
    if (file.open(QIODevice::ReadOnly))
        platform::parseIni(file.readAll(), path, "sign",
                           [&keys](const QString& group, const QString& key, const QVariant& value) {
                               if (group == "Private")
                                   keys[key] = value.toString();
                           });
    return keys;
}

int makeKeys(const QString& path)
{
    std::string package[2];
    std::string file[2];
    if (QFile::exists(path))
        return fail(path + " already exists");
    if (!krt::kcodec::KRSAGenerateRSAKey(package[0], package[1]) ||
        !krt::kcodec::generateShortKey(file[0], file[1]))
        return fail("can't create the keys");
    QByteArray text;
    for (int isPrivate = 0; isPrivate < 2; ++isPrivate) {
        text += platform::iniSection(isPrivate ? "Private" : "Signatures");
        text += platform::iniLine("PackageKey", QString::fromStdString(package[isPrivate]));
        text += platform::iniLine("FileKey", QString::fromStdString(file[isPrivate]));
    }
    QString error;
    // The file must never be readable by other users, so it is empty until its permissions are set.
    QFile empty(path);
    if (!empty.open(QIODevice::WriteOnly) || !empty.setPermissions(QFile::ReadOwner | QFile::WriteOwner))
        return fail(path + ": " + empty.errorString());
    return platform::writeWholeFile(path, text, &error) ? 0 : fail(path + ": " + error);
}

int signPackages(const QString& key, const QStringList& paths)
{
    for (const QString& path : paths) {
        if (!KSignature::signFile(path, key))
            return fail(path + ": can't be signed");
    }
    return 0;
}

int listLibraries(const QString& key, const QStringList& folders)
{
    for (const QString& folder : folders) {
        QByteArray text = "[General]\n";
        for (const QString& name : QDir(folder).entryList({"*.so"}, QDir::Files, QDir::Name)) {
            const QString digest = KSignature::getFileMd5(folder + '/' + name);
            if (digest.isEmpty())
                return fail(folder + '/' + name + ": is empty or can't be read");
            text += name.toUtf8() + '=' + digest.toLatin1() + '\n';
        }
        QString error = "can't be signed";
        if (!KSignature::sign(text, key) || !platform::writeWholeFile(folder + "/md5.ini", text, &error))
            return fail(folder + "/md5.ini: " + error);
    }
    return 0;
}

} // namespace

int main(int argc, char** argv)
{
    QStringList arguments;
    for (int i = 1; i < argc; ++i)
        arguments << QFile::decodeName(argv[i]);
    const QString command = arguments.value(0);
    if (command == "keys" && arguments.size() == 2)
        return makeKeys(arguments[1]);
    if ((command == "package" || command == "libraries") && arguments.size() > 2) {
        const Keys keys = readPrivateKeys(arguments[1]);
        const QStringList paths = arguments.mid(2);
        return command == "package" ? signPackages(keys["PackageKey"], paths)
                                    : listLibraries(keys["FileKey"], paths);
    }
    std::fputs(Usage, stderr);
    return 2;
}
