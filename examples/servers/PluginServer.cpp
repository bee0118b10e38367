#include "servers/PluginPackages.h"
#include "servers/Servers.h"

#include <QCryptographicHash>
#include <QRegularExpression>

#include <mutex>

namespace servers {

namespace {

// Creates each package when it is first requested.
class Packages
{
public:
    QByteArray package(const QString& path)
    {
        static const QRegularExpression pattern(
            "^/plugins/([\\w.-]+)/(\\d+(?:\\.\\d+){3})(?:-from-(\\d+(?:\\.\\d+){3}))?\\.7z$");
        const QRegularExpressionMatch match = pattern.match(path);
        if (!match.hasMatch())
            return {};
        const std::lock_guard lock(m_mutex);
        QByteArray& package = m_packages[path];
        if (package.isEmpty()) {
            const QString name = match.captured(1);
            const PluginFiles files = filesOf(name, match.captured(2));
            const QString oldVersion = match.captured(3);
            package = oldVersion.isEmpty() ? wholePackage(files, signer())
                                           : patchPackage(filesOf(name, oldVersion), files, signer());
        }
        return package;
    }

    QString packageKey()
    {
        const std::lock_guard lock(m_mutex);
        return signer().packageKey();
    }

    QString fileKey()
    {
        const std::lock_guard lock(m_mutex);
        return signer().fileKey();
    }

private:
    // Adds signatures to the libraries, which programs require.
    PluginFiles filesOf(const QString& name, const QString& version)
    {
        PluginFiles files = samplePlugin(name, version);
        for (auto file = files.begin(); file != files.end(); ++file) {
            if (file.key().endsWith(".so"))
                *file = signer().signedPackage(*file);
        }
        return files;
    }

    const PluginSigner& signer()
    {
        if (!m_signer)
            m_signer = std::make_unique<PluginSigner>();
        return *m_signer;
    }

    std::mutex m_mutex;
    std::unique_ptr<PluginSigner> m_signer;
    QMap<QString, QByteArray> m_packages;
};

Answer answer(const Request& request, Packages& packages)
{
    Answer answer{200, packages.package(request.path), "application/x-7z-compressed"};
    if (answer.body.isEmpty())
        return {404, "Packages here are called /plugins/chart/1.0.0.1.7z and "
                     "/plugins/chart/1.0.0.2-from-1.0.0.1.7z.\n"};
    answer.headers = {
        {"Accept-Ranges", "bytes"},
        {"ETag", '"' + QCryptographicHash::hash(answer.body, QCryptographicHash::Md5).toHex() + '"'}};
    answer.bytesPerSecond = request.query.queryItemValue("speed").toLongLong();
    return answer;
}

} // namespace

void addPluginServer(Servers& servers)
{
    const auto packages = std::make_shared<Packages>();
    servers.on("GET", "/plugins/",
               "A signed plug-in of any name and version: chart/1.0.0.1.7z, as patches: "
               "chart/1.0.0.2-from-1.0.0.1.7z; ?speed=100000 slows it down",
               [packages](const Request& request) { return answer(request, *packages); });
    servers.setProductValue("Signatures", "PackageKey", [packages] { return packages->packageKey(); });
    servers.setProductValue("Signatures", "FileKey", [packages] { return packages->fileKey(); });
    servers.setProductValue("Value/PluginProviderCipher", "Key", QByteArray());
}

} // namespace servers
