#include "web/engine/KCefViewShadowWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/ShadowWindow.h"

#include <QEvent>
#include <QPainter>
#include <QStyleOption>

namespace {

constexpr int AllCorners = 15;

} // namespace

KCefViewShadowWidget::KCefViewShadowWidget(QWidget* host, const QString& themeClassName)
    : VuviZiDelayInit<QWidget>(host ? host->parentWidget() : nullptr, Qt::Tool)
    , m_themeClassName(themeClassName)
    , m_follower(std::make_unique<HostFollower>(this, HostFollower::BelowHost,
                                                [this](HostFollower::Change change) { followHost(change); }))
{
    m_follower->setHost(host);
    m_follower->setMouseRegion(QRegion());
    installEventFilter(this);
    setAutoDelete(true);
    if (NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &KCefViewShadowWidget::onSkinChanged);
}

KCefViewShadowWidget::~KCefViewShadowWidget() = default;

QWidget* KCefViewShadowWidget::hostWidget() const
{
    return m_follower->host();
}

void KCefViewShadowWidget::setAutoDelete(bool on)
{
    QWidget* const host = hostWidget();
    if (host && on)
        connect(host, &QObject::destroyed, this, &QObject::deleteLater, Qt::UniqueConnection);
    else if (host)
        disconnect(host, &QObject::destroyed, this, &QObject::deleteLater);
}

void KCefViewShadowWidget::setThemeClassName(const QString& name)
{
    if (m_themeClassName == name)
        return;
    m_themeClassName = name;
    setWindowAttributes();
    update();
}

void KCefViewShadowWidget::onSkinChanged()
{
    update();
}

void KCefViewShadowWidget::updateFillColor(const QColor& color)
{
    if (!color.isValid())
        return;
    m_fillColor = color;
    update();
}

QString KCefViewShadowWidget::currentThemeClass() const
{
    return m_themeClassName.isEmpty() ? property("themeClassName").toString() : m_themeClassName;
}

void KCefViewShadowWidget::setWindowAttributes()
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_TransparentForMouseEvents);
}

void KCefViewShadowWidget::init()
{
    setWindowAttributes();
    Qt::WindowFlags flags = Qt::Tool | Qt::FramelessWindowHint;
    if (hostWidget() && hostWidget()->windowFlags() & Qt::WindowStaysOnTopHint)
        flags |= Qt::WindowStaysOnTopHint;
    setWindowFlags(flags);
}

bool KCefViewShadowWidget::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == this && event->type() == QEvent::WindowActivate && hostWidget())
        hostWidget()->activateWindow();
    return VuviZiDelayInit<QWidget>::eventFilter(watched, event);
}

void KCefViewShadowWidget::followHost(int change)
{
    if (change == HostFollower::Deactivated)
        return;
    const QString themeClass = currentThemeClass();
    const int radius = KDrawHelper::getHintFromTheme(themeClass, "borderRadius", 12);
    const int offset = scaledHint(themeClass, "shadowWidgetOffset", radius);
    const QMargins shadow = KDrawHelper::contentsMarginsOfShadow(KDrawHelper::KDrawShadowArgs(themeClass));
    if (!m_follower->surroundHost(shadow + QMargins(offset, offset, offset, offset), false))
        return;
    if (change == HostFollower::Activated)
        raise();
    if (change == HostFollower::Activated || change == HostFollower::Shown)
        hostWidget()->raise();
}

void KCefViewShadowWidget::paintEvent(QPaintEvent*)
{
    const QString themeClass = currentThemeClass();
    if (!KDrawHelper::hasThemeClass(themeClass))
        return;
    QPainter painter(this);
    KDrawHelper::KDrawShadowArgs shadow(themeClass);
    shadow.rect = rect();
    KDrawHelper::drawShadowBorder(&painter, shadow);
    painter.setRenderHint(QPainter::Antialiasing);
    const QRect inner = rect() - KDrawHelper::contentsMarginsOfShadow(shadow);
    if (m_fillColor.isValid()) {
        KDrawHelper::drawBackGroundPlus(&painter, inner, m_fillColor,
                                        KDrawHelper::getColorFromTheme(themeClass, "border", QColor()),
                                        shadow.radius, AllCorners);
        return;
    }
    QStyleOption option;
    option.initFrom(this);
    KDrawHelper::KDrawBackGroundExArgs look;
    look.radius = scaled(2);
    look.roundFlags = AllCorners;
    KDrawHelper::drawBackGround(&painter, inner, themeClass, &option, look);
}

#include "moc_KCefViewShadowWidget.cpp"
