#include "apps/loading/AppPanel.h"

#include "apps/centre/WindowPlace.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/skin/NuvoThemeSupports.h"
#include "ui/theme/VuviZiRes.h"
#include "ui/windows/KAppShadowBorder.h"
#include "ui/windows/WindowMoving.h"

#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr int ShadowThickness = 10;
constexpr int UsualRadius = 4;

} // namespace

struct AppPanel::Private
{
    QString themeClass;
    KAppShadowBorder* shadow = nullptr;
    WindowMoving moving;
};

AppPanel::AppPanel(QWidget* parent, const QString& themeClass)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    d->themeClass = themeClass;
}

AppPanel::~AppPanel() = default;

QString AppPanel::themeClass() const
{
    return d->themeClass;
}

void AppPanel::setThemeClass(const QString& themeClass)
{
    d->themeClass = themeClass;
    if (d->shadow)
        d->shadow->setRadius(scaledHint(themeClass, "radius", UsualRadius));
    update();
}

void AppPanel::becomeWindow(Qt::WindowFlags flags)
{
    setWindowFlags(flags | Qt::FramelessWindowHint);
    setAttribute(Qt::WA_TranslucentBackground);
    d->shadow = new KAppShadowBorder(this, this, false, ShadowThickness);
    setThemeClass(d->themeClass);
}

NuvoLabel* AppPanel::addLabel(const char* role)
{
    auto* const label = new NuvoLabel(this);
    label->setTextFormat(Qt::PlainText);
    setRole(label, role, d->themeClass);
    return label;
}

void AppPanel::setRole(NuvoLabel* label, const char* role, const QString& themeClass)
{
    label->getThemeSupports()->setThemePropertyPrefix(role + QString("-"));
    label->setCustomTextPropName(role);
    // The class may be the same with another role.
    if (!label->applyThemeClass(themeClass))
        label->applyThemeClass(themeClass, true);
}

void AppPanel::paintEvent(QPaintEvent*)
{
    const int radius = scaledHint(d->themeClass, "radius", UsualRadius);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(KDrawHelper::getColorFromTheme(d->themeClass, "background", Qt::white));
    painter.drawRoundedRect(rect(), radius, radius);
}

void AppPanel::mousePressEvent(QMouseEvent* event)
{
    dragWindow(this, d->moving, *event);
    QWidget::mousePressEvent(event);
}

void AppPanel::mouseMoveEvent(QMouseEvent* event)
{
    dragWindow(this, d->moving, *event);
    QWidget::mouseMoveEvent(event);
}

void AppPanel::mouseReleaseEvent(QMouseEvent* event)
{
    dragWindow(this, d->moving, *event);
    QWidget::mouseReleaseEvent(event);
}

#include "moc_AppPanel.cpp"
