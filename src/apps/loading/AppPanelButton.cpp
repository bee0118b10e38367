#include "apps/loading/AppPanelButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"

#include <QPainter>
#include <QStyleOptionButton>

namespace {

constexpr int UsualRadius = 3;
constexpr int AllCorners = 15;

} // namespace

AppPanelButton::AppPanelButton(const QString& themeClass, QWidget* parent)
    : QPushButton(parent)
{
    setFixedSize(scaledForText(80), scaledForText(30));
    setAutoDefault(true);
    setThemeClass(themeClass);
}

AppPanelButton::~AppPanelButton() = default;

void AppPanelButton::setThemeClass(const QString& themeClass)
{
    m_themeClass = themeClass;
    setFont(KDrawHelper::getFontFromTheme(themeClass, "button-text", font()));
    update();
}

void AppPanelButton::fitText()
{
    setFixedWidth(fontMetrics().horizontalAdvance(text()) + scaled(20));
}

QColor AppPanelButton::ground() const
{
    const char* const name = !isEnabled()   ? "button-disable-background"
                             : isDown()     ? "button-click-background"
                             : underMouse() ? "button-hover-background"
                                            : "button-background";
    return KDrawHelper::getColorFromTheme(m_themeClass, name, QColor(0x41, 0x7F, 0xF9));
}

void AppPanelButton::paintEvent(QPaintEvent*)
{
    const int radius = scaledHint(m_themeClass, "button-radius", UsualRadius);
    const QColor textColor = KDrawHelper::getColorFromTheme(m_themeClass, "button-text", Qt::white);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(ground());
    painter.drawRoundedRect(rect(), radius, radius);
    painter.setPen(textColor);
    painter.drawText(rect(), Qt::AlignCenter | Qt::TextShowMnemonic, text());
    QStyleOptionButton option;
    initStyleOption(&option);
    if (option.state & QStyle::State_HasFocus)
        KDrawHelper::drawFocusBorder(&painter, rect(), "NuvoButton_Text_Major", &option, AllCorners, radius);
}

#include "moc_AppPanelButton.cpp"
