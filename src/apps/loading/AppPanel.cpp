#include "apps/loading/AppPanel.h"

#include "apps/centre/WindowPlace.h"
#include "platform/desktop/Compositing.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/skin/NuvoThemeSupports.h"
#include "ui/theme/VuviZiRes.h"
#include "ui/windows/KAppShadowBorder.h"
#include "ui/windows/WindowMoving.h"
#include "ui/windows/WindowShape.h"

#include <QMouseEvent>
#include <QPainter>

namespace {

constexpr int ShadowThickness = 10;
constexpr int UsualRadius = 4;
constexpr int AllCorners = 15;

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
        d->shadow->setRadius(radius());
    cutToOutline();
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
    // Applied again even if the class is the same, because the role may have changed.
    if (!label->applyThemeClass(themeClass))
        label->applyThemeClass(themeClass, true);
}

int AppPanel::radius() const
{
    return scaledHint(d->themeClass, "radius", UsualRadius);
}

// Cuts the panel to its outline if the desktop doesn't support translucency. Its round corners would be black
// otherwise.
void AppPanel::cutToOutline()
{
    if (d->shadow && !platform::Compositing::isActive())
        setMask(roundedRegion(rect(), radius()));
    else
        clearMask();
}

void AppPanel::paintEvent(QPaintEvent*)
{
    const QColor border = KDrawHelper::getColorFromTheme(d->themeClass, "border", QColor());
    QPainter painter(this);
    // The smooth outline is mixed with the background, so that gets the border's colour first.
    if (!mask().isEmpty() && border.isValid()) {
        painter.setClipRegion(mask());
        painter.fillRect(rect(), border);
    }
    KDrawHelper::drawBackGroundPlus(&painter, rect(),
                                    KDrawHelper::getColorFromTheme(d->themeClass, "background", Qt::white),
                                    border, radius(), AllCorners);
}

void AppPanel::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    cutToOutline();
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
