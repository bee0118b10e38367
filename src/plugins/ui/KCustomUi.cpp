#include "plugins/ui/KCustomUi.h"

#include "platform/PathInside.h"
#include "plugins/instance/KPlugin.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"

#include <QCoreApplication>
#include <QFile>
#include <QJsonDocument>

KCustomUi_Base::~KCustomUi_Base() = default;

KCustomUi_CustomUIBase* KCustomUi_Base::CreateCustomUI(QObject*, IJSApiBrowsersGroup*)
{
    return nullptr;
}

QString KCustomUi_Base::GetHostName()
{
    return QCoreApplication::applicationName();
}

QWidget* KCustomUi_Base::GetMainWindow()
{
    return nullptr;
}

KCustomUi_CustomUIBase::KCustomUi_CustomUIBase(QObject* parent, IJSApiBrowsersGroup* group)
    : QObject(parent)
    , m_group(group)
{
    if (m_group)
        m_group->AddRef();
    if (parent && parent->metaObject()->indexOfSignal("onLoadFinish()") >= 0)
        connect(parent, SIGNAL(onLoadFinish()), this, SLOT(onPluginLoaded()));
}

KCustomUi_CustomUIBase::~KCustomUi_CustomUIBase()
{
    if (m_group)
        m_group->Release();
}

bool KCustomUi_CustomUIBase::load(const QJsonDocument&)
{
    return m_isLoaded = true;
}

bool KCustomUi_CustomUIBase::load(IJSONValue*)
{
    return m_isLoaded = true;
}

bool KCustomUi_CustomUIBase::copy(QObject*)
{
    return true;
}

void KCustomUi_CustomUIBase::remove(QObject*) {}

void KCustomUi_CustomUIBase::invalidate(IJSONValue*) {}

void KCustomUi_CustomUIBase::reload(IJSONValue*) {}

void KCustomUi_CustomUIBase::onPluginLoaded() {}

QByteArray KCustomUi_Helper::getBinaryString(const QString& text)
{
    QByteArray bytes;
    bytes.reserve(text.size());
    for (const QChar letter : text)
        bytes.append(letter.unicode() <= 0xFF ? char(letter.unicode()) : '\0');
    return bytes;
}

IJSApiBrowsersGroup* KCustomUi_Helper::getBrowserGroup(QObject* customUi)
{
    const auto* const ui = qobject_cast<const KCustomUi_CustomUIBase*>(customUi);
    return ui ? ui->getBrowserGroup() : nullptr;
}

QIcon KCustomUi_Helper::getImage(QObject* plugin, const QString& text)
{
    QImage image;
    if (isSvgData(text)) {
        // Lists contain either the image's bytes, one in each character, or its text.
        image = QImage::fromData(text.toLatin1(), "svg");
        if (image.isNull())
            image = QImage::fromData(text.toUtf8(), "svg");
    } else if (isPngData(text)) {
        image = QImage::fromData(getBinaryString(text), "png");
    } else {
        const QString folder = getLocalPath(plugin);
        const QString path = folder.isEmpty() ? QString() : platform::pathInside(folder, text);
        if (path.isEmpty() || !QFile::exists(path))
            return {};
        image = QImage(path);
    }
    QIcon icon;
    if (image.isNull())
        return icon;
    for (const int size : {16, 24, 32})
        icon.addPixmap(
            QPixmap::fromImage(image.scaled(size, size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)));
    return icon;
}

QString KCustomUi_Helper::getLocalPath(QObject* plugin)
{
    const auto* const known = qobject_cast<const KPlugin*>(plugin);
    return known ? known->localPath() : QString();
}

QString KCustomUi_Helper::getPluginName(QObject* plugin)
{
    const auto* const known = qobject_cast<const KPlugin*>(plugin);
    return known ? known->getProp("name").toString() : QString();
}

QString KCustomUi_Helper::getResourceLocalPath(QObject* plugin, const QString& name)
{
    const auto* const known = qobject_cast<const KPlugin*>(plugin);
    return known ? known->resourceFilePath(name) : QString();
}

bool KCustomUi_Helper::isPngData(const QString& text)
{
    return text.startsWith(QLatin1String("\x89PNG\r\n\x1A\n"));
}

bool KCustomUi_Helper::isSvgData(const QString& text)
{
    return text.contains("<svg", Qt::CaseInsensitive) && text.contains("</svg>", Qt::CaseInsensitive);
}

bool KCustomUi_Helper::isSvgFile(const QString& text)
{
    return text.endsWith(".svg", Qt::CaseInsensitive);
}

#include "moc_KCustomUi.cpp"
