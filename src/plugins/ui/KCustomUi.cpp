#include "plugins/ui/KCustomUi.h"

#include "platform/PathInside.h"
#include "platform/kbase/xo_comptr.h"
#include "plugins/instance/KPlugin.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSApiBrowsersGroup.h"
#include "web/engine/host/IJSExtentionObject.h"
#include "web/engine/host/IJSONValue.h"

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

bool KCustomUi_Context::boolAttribute(IJSONValue* value, const QString& name, bool& result)
{
    if (!value || !value->HasKey(name))
        return false;
    result = value->GetBool(name, false);
    return true;
}

bool KCustomUi_Context::intAttribute(IJSONValue* value, const QString& name, int& result)
{
    if (!value || !value->HasKey(name))
        return false;
    result = value->GetInt(name, 0);
    return true;
}

bool KCustomUi_Context::stringAttribute(IJSONValue* value, const QString& name, QString& result)
{
    if (!value || !value->HasKey(name))
        return false;
    const QString text = value->GetString(name, QString());
    if (text.isNull())
        return false;
    result = text;
    return true;
}

bool KCustomUi_Context::funcAttribute(IJSONValue* value, const QString& name, IJSObjectWarp** result)
{
    if (!result)
        return false;
    *result = nullptr;
    KJSVariant member;
    if (!value || !value->HasKey(name) || value->GetValue(name, &member) != S_OK || member.type != VT_UNKNOWN)
        return false;
    const kbase::xo_comptr<IUnknown> object(member.object);
    auto function = object.query<IJSObjectWarp>();
    *result = function.detach();
    return *result;
}

bool KCustomUi_Context::imageAttribute(IJSONValue* value, const QString& name, QStringList& result)
{
    if (!value || !value->HasKey(name))
        return false;
    IJSONValue* inner = nullptr;
    if (value->GetJSONValue(name, &inner) != S_OK || !inner) {
        QString image;
        if (!stringAttribute(value, name, image))
            return false;
        result = QStringList(image);
        return true;
    }
    result.clear();
    for (const char* const size : {"x1616", "x2424"}) {
        QString image;
        if (stringAttribute(inner, size, image))
            result << image;
    }
    inner->Release();
    return true;
}

bool KCustomUi_Context::intAttribute(const QJsonObject& object, const QString& name, int& result)
{
    const QJsonValue value = object[name];
    if (value.isDouble()) {
        result = value.toInt();
        return true;
    }
    bool isNumber = false;
    const int number = value.toString().toInt(&isNumber);
    if (isNumber)
        result = number;
    return isNumber;
}

bool KCustomUi_Context::stringAttribute(const QJsonObject& object, const QString& name, QString& result)
{
    const QJsonValue value = object[name];
    if (value.isString())
        result = value.toString();
    return value.isString();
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
