#include "services/security/WaterMarkGenerator.h"

#include "core/KLibraries.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "runtime/KxLoggerLite.h"

#include <QDateTime>

namespace {

// The smallest size that the add-on supports.
constexpr QSize LeastSize(240, 180);

bool fail(const QString& message)
{
    KxLoggerLite::writeInfo("corvane", message);
    return false;
}

} // namespace

bool WaterMarkGenerator::load()
{
    if (!m_library)
        m_library = KLibraries::holdFile(krt::dirs::frameworks("addons/kwatermark/gw/window/") +
                                         krt::getLibFileName("hdd_dgd_wm_generate"));
    if (!m_library)
        return fail("load gw sdk fail");
    m_generate = reinterpret_cast<decltype(m_generate)>(m_library->resolve("wmTemplateGenerateApi"));
    m_release = reinterpret_cast<decltype(m_release)>(m_library->resolve("deleteBuff"));
    return (m_generate && m_release) || fail("resolve wmTemplateGenerateApi fail");
}

QPixmap WaterMarkGenerator::generate(const QString& text, const QSize& size, int dispersionLevel)
{
    if (!(m_generate && m_release) && !load())
        return {};
    const QSize asked = size.expandedTo(LeastSize);
    char* buffer = nullptr;
    int length = 0;
    const int code = m_generate(text.toUtf8().constData(), QDateTime::currentSecsSinceEpoch(), asked.height(),
                                asked.width(), dispersionLevel, &buffer, &length);
    QPixmap waterMark;
    if (code)
        fail(QString("wmTemplateGenerateApi return code: %1").arg(code));
    else if (buffer && length > 0)
        waterMark.loadFromData(QByteArray::fromBase64(QByteArray(buffer, length)), "PNG");
    if (buffer)
        m_release(buffer);
    return waterMark.isNull() || asked == size
               ? waterMark
               : waterMark.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}
