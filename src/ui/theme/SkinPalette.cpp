#include "ui/theme/SkinPalette.h"

#include "ui/draw/KDrawHelperTheme.h"

#include <QApplication>
#include <QStyle>

namespace {

const struct
{
    const char* property;
    QPalette::ColorRole role;
} kRoles[] = {
    {"window", QPalette::Window},
    {"windowText", QPalette::WindowText},
    {"base", QPalette::Base},
    {"alternateBase", QPalette::AlternateBase},
    {"text", QPalette::Text},
    {"placeholderText", QPalette::PlaceholderText},
    {"button", QPalette::Button},
    {"buttonText", QPalette::ButtonText},
    {"brightText", QPalette::BrightText},
    {"highlight", QPalette::Highlight},
    {"highlightedText", QPalette::HighlightedText},
    {"toolTipBase", QPalette::ToolTipBase},
    {"toolTipText", QPalette::ToolTipText},
    {"link", QPalette::Link},
    {"linkVisited", QPalette::LinkVisited},
    {"light", QPalette::Light},
    {"midlight", QPalette::Midlight},
    {"mid", QPalette::Mid},
    {"dark", QPalette::Dark},
    {"shadow", QPalette::Shadow},
};

} // namespace

void SkinPalette::applyToApplication()
{
    const QString themeClass = "QApplication";
    QPalette palette = QApplication::style()->standardPalette();
    for (const auto& entry : kRoles) {
        const QString property = entry.property;
        const QColor color = KDrawHelper::getColorFromTheme(themeClass, property, QColor());
        if (color.isValid())
            palette.setColor(entry.role, color);
        const QColor disabled = KDrawHelper::getColorFromTheme(themeClass, property + "-disable", QColor());
        if (disabled.isValid())
            palette.setColor(QPalette::Disabled, entry.role, disabled);
    }
    QApplication::setPalette(palette);

    // The style fills a progress bar in its palette's button colour.
    const QColor content = KDrawHelper::getColorFromTheme("QProgressBar", "content", QColor());
    if (content.isValid()) {
        palette.setColor(QPalette::Button, content);
        QApplication::setPalette(palette, "QProgressBar");
    }
}
