/*
 * Gets the watermark of a signed-in company user, either as a finished picture or as a trace text
 * from which an image is generated, and shows it in a KBlindWaterMarkLayer over the window.
 * readConfig() fills the members, refreshLayer() creates the layer if necessary and passes it the
 * image, and reset() undoes both. Changed configuration, a login and a window's first show lead to
 * refresh(), which runs the two in this order. Generated images are also renewed by a timer.
 */
#include "services/security/KBlindWaterMarkController.h"

#include "core/Capabilities.h"
#include "platform/desktop/Compositing.h"
#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/IKdcSvrProxy.h"
#include "services/security/SecurityPolicy.h"

#include <QEvent>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPainter>

using namespace corvane;

namespace {

constexpr int RefreshInterval = 10 * 60 * 1000;
// In milliseconds, like the interval above. A resized window gets its new image after this pause
// instead of after up to ten minutes.
constexpr int PauseAfterResizing = 5000;
// The event type that programs send to a window when its document has changed.
constexpr int DocumentEvent = 0x812F;

bool isV7Mode()
{
    return isSupported(DomainConfigurationV7);
}

void log(const char* message)
{
    KxLoggerLite::writeInfo("corvane", QString("KBlindWaterMarkController::readConfig : %1").arg(message));
}

QVariant userValue(const char* key, const QVariant& defaultValue = {})
{
    return krt::kcc::flushRead(key, defaultValue, {0, currentUserId()});
}

// Returns the ID of the company's watermark for windows.
QString findWaterMarkUuid(const QString& json)
{
    constexpr int windowMark = 3;
    const QJsonObject source = QJsonDocument::fromJson(json.toUtf8()).object();
    // The first suitable mark wins. Text that isn't valid JSON gives an empty array, and so an
    // empty ID, which readV7Config() takes as switched off.
    for (const QJsonValue& value : source["watermark_uuids"].toArray()) {
        const QJsonObject mark = value.toObject();
        if (mark["watermark_type"].toInt() == windowMark && mark.contains("uuid"))
            return mark["uuid"].toString();
    }
    return {};
}

// Returns whether the policy applies to the suite. If so, reads how the marks are drawn, as far as the policy
// defines it.
bool parseDrawConfig(const QString& json, int& dispersionLevel, double& opacity)
{
    const QJsonObject policy = QJsonDocument::fromJson(json.toUtf8()).object();
    const QJsonArray configurations = policy["configs"].toArray();
    if (std::none_of(configurations.begin(), configurations.end(), [](const QJsonValue& configuration) {
            return configuration.toObject()["name"] == "vekoffice";
        }))
        return false;
    const QJsonObject drawing = policy["draw_conf"].toObject();
    // The current value is passed as the default, so a missing number leaves it unchanged.
    // Fractions are cut off: 2.7 becomes 2.
    dispersionLevel = int(drawing["dispersion_level"].toDouble(dispersionLevel));
    opacity = drawing["opacity"].toDouble(opacity);
    return true;
}

} // namespace

KBlindWaterMarkController::KBlindWaterMarkController(const QString& key)
    : KSecurityControllerBase(SecurityBlindWaterMark, key)
{
    connect(&m_refreshTimer, &QTimer::timeout, this, [this] {
        // Returns to the usual interval, because eventFilter() may have shortened it.
        m_refreshTimer.setInterval(RefreshInterval);
        generateWaterMark();
        refreshLayer();
    });
    // Created again when compositing changes, because a layer that isn't blended would hide the document.
    if (const auto* const compositing = platform::Compositing::watcher())
        connect(compositing, &platform::Compositing::changed, this, [this] {
            // Deleting the layer also clears the QPointer, which makes refreshLayer() create a new
            // one.
            delete m_layer;
            refreshLayer();
        });
}

void KBlindWaterMarkController::init()
{
    readConfig();
}

void KBlindWaterMarkController::addControlObject(QWidget* window)
{
    QWidget* const widget = topLevelWidget(window);
    if (widget == m_window)
        return;
    if (m_window)
        m_window->removeEventFilter(this);
    delete m_layer;
    m_window = widget;
    m_isFirstShowPending = true;
    // Only in this mode does the image depend on the window's size, so the picture mode needs no
    // events.
    if (widget && isV7Mode())
        widget->installEventFilter(this);
    refreshLayer();
}

bool KBlindWaterMarkController::isActive() const
{
    return m_layer && m_layer->isVisible();
}

bool KBlindWaterMarkController::eventFilter(QObject*, QEvent* event)
{
    // Setting the interval of a running timer restarts it. While the user keeps resizing, each
    // event postpones the timeout, and the image is drawn once, five seconds after the last one.
    if (event->type() == QEvent::Resize && m_refreshTimer.isActive())
        m_refreshTimer.setInterval(PauseAfterResizing);
    // The flag is exchanged last, so that other events, such as Resize, don't use it up. Each
    // window thus causes one refresh, at its first Show or document event.
    if ((event->type() == QEvent::Show || event->type() == DocumentEvent) &&
        std::exchange(m_isFirstShowPending, false))
        QMetaObject::invokeMethod(this, &KBlindWaterMarkController::refresh, Qt::QueuedConnection);
    return false;
}

void KBlindWaterMarkController::readConfig()
{
    // If the configuration can't be read, the last watermark is kept, unless it is another user's.
    if (std::exchange(m_userId, currentUserId()) != m_userId)
        reset();
    // Stays false for users who are signed out or have no company, which leads to reset() below.
    // Otherwise the function for the mode sets it.
    m_isEnabled = false;
    if (isUserLogined() && isCompanyAccount()) {
        if (isV7Mode())
            readV7Config();
        else
            readPicture();
    }
    if (!m_isEnabled)
        reset();
}

void KBlindWaterMarkController::readPicture()
{
    m_isEnabled = userValue("vekoffice/digitalassets/securitycontrol/blindwatermark/switch", false).toBool();
    if (!m_isEnabled)
        return;
    const QByteArray text =
        userValue("vekoffice/digitalassets/securitycontrol/blindwatermark/imgdata").toByteArray();
    // Decoded into a local variable first, so that damaged data doesn't destroy the watermark in
    // use.
    QPixmap picture;
    if (picture.loadFromData(QByteArray::fromBase64(text), "png"))
        m_waterMark = picture;
    else
        log("water mark image data load fail");
}

void KBlindWaterMarkController::readV7Config()
{
    m_traceText = findWaterMarkUuid(
        userValue("vekoffice/plugins/docpermission/blindwatermark/tracesourceobject").toString());
    // The policy is read only if there is a text. It writes to the members directly; if it doesn't
    // apply, reset() in readConfig() restores their defaults.
    m_isEnabled =
        !m_traceText.isEmpty() &&
        parseDrawConfig(userValue("vekoffice/plugins/docpermission/blindwatermark/policy").toString(),
                        m_dispersionLevel, m_opacity);
    if (!m_isEnabled)
        return;
    generateWaterMark();
    // Restarts a running timer, so the next image is due a full interval after the last reading.
    m_refreshTimer.start(RefreshInterval);
}

void KBlindWaterMarkController::generateWaterMark()
{
    if (!m_isEnabled || !m_window || m_traceText.isEmpty())
        return;
    // The layer tiles the image, so about three fit side by side and two above each other: a
    // window of 1200 x 800 asks for 400 x 400. The minimum of 1 avoids an empty size for tiny
    // windows.
    const QSize size(std::max(1, m_window->width() / 3), std::max(1, m_window->height() / 2));
    const QPixmap marks = m_generator.generate(m_traceText, size, m_dispersionLevel);
    if (marks.isNull())
        return;
    m_waterMark = QPixmap(marks.size());
    m_waterMark.fill(Qt::transparent);
    QPainter painter(&m_waterMark);
    // The opacity becomes part of the image, since the layer paints it unchanged.
    painter.setOpacity(m_opacity);
    painter.drawPixmap(0, 0, marks);
}

void KBlindWaterMarkController::refresh()
{
    readConfig();
    refreshLayer();
}

void KBlindWaterMarkController::refreshLayer()
{
    if (!m_isEnabled)
        return;
    // Needed if the configuration was read before there was a window, whose size the image depends
    // on.
    if (m_waterMark.isNull())
        generateWaterMark();
    if (!m_window || m_waterMark.isNull())
        return;
    if (!m_layer)
        m_layer = new KBlindWaterMarkLayer(m_window);
    m_layer->setWaterMark(m_waterMark);
    m_layer->updateVisibility();
}

void KBlindWaterMarkController::reset()
{
    // m_window and its event filter are kept, so that a later refresh() can show a watermark
    // again.
    m_refreshTimer.stop();
    m_isEnabled = false;
    m_waterMark = {};
    m_traceText.clear();
    m_dispersionLevel = 0;
    m_opacity = UsualOpacity;
    delete m_layer;
}

void KBlindWaterMarkController::uninit()
{
    reset();
}

void KBlindWaterMarkController::onLoginStatusChanged(bool isLogined)
{
    if (!isLogined) {
        reset();
        return;
    }
    // Without a document centre the request is left out, and refresh() still reads what is stored.
    if (IKdcSvrProxy* const centre = documentCentre())
        centre->asyncCall(
            "requestBlindWatermarkConfig",
            {QString::number(krt::kcmc::intValue("V7TraceSourceCategory", "value")), "vekoffice"}, nullptr,
            {});
    refresh();
}

bool KBlindWaterMarkController::isConcernedConfig(const QString& group, const QString& key)
{
    // compare() returns 0 for equal texts, hence the negations.
    return !group.compare("securitycontrol", Qt::CaseInsensitive) &&
           !key.compare("blindwatermark", Qt::CaseInsensitive);
}

void KBlindWaterMarkController::onCompanyConfigChanged(const QMap<QString, QString>&)
{
    // The passed values aren't needed, because refresh() reads the stored settings again.
    refresh();
}

#include "moc_KBlindWaterMarkController.cpp"
