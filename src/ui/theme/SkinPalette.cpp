#include "ui/theme/SkinPalette.h"

#include "platform/krt/scaling.h"
#include "ui/theme/CurrentSkin.h"
#include "ui/theme/IKThememLoader.h"

#include <QApplication>
#include <QFontInfo>
#include <QProxyStyle>
#include <QStyleFactory>
#include <QToolTip>

#include <algorithm>

#include <private/qguiapplication_p.h>
#include <private/qstylesheetstyle_p.h>
#include <qpa/qplatformtheme.h>

namespace {

const struct
{
    const char* property;
    QPalette::ColorRole role;
} Roles[] = {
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

// Widgets whose outline the platform's style derives from the window's colour, which would be invisible in a
// dark skin. They don't paint a window, so their palette can have another window colour.
const char* const OutlinedWidgets[] = {"QAbstractButton", "QAbstractSpinBox", "QComboBox", "QLineEdit",
                                       "QSlider"};

constexpr int OutlineDarkness = 140;

// The palettes of the skins that the program has shown. The last one is the current skin's, or the program's
// if it has set its own again when the skin's was applied.
QVector<QPalette> theShown;

QColor themeColor(const QString& property)
{
    return KDrawHelper::getColorFromTheme("QApplication", property, QColor());
}

void setOutline(QPalette& palette, QPalette::ColorGroup group, const QColor& outline)
{
    if (outline.isValid())
        palette.setColor(group, QPalette::Window, outline.lighter(OutlineDarkness));
}

// Returns the style below all proxies and style sheets, or null if it is the program's own, whose standard
// palette has colours of the program.
const QStyle* usualStyle()
{
    const QStyle* style = QApplication::style();
    if (style->inherits("QStyleSheetStyle"))
        style = static_cast<const QStyleSheetStyle*>(style)->base;
    while (const auto* const proxy = qobject_cast<const QProxyStyle*>(style))
        style = proxy->baseStyle();
    // QStyleFactory names the styles that it creates after their keys.
    return QStyleFactory::keys().contains(style->objectName(), Qt::CaseInsensitive) ? style : nullptr;
}

// Returns whether the application has the palette. The program may have changed some of its other colours.
bool isApplied(const QPalette& palette)
{
    const auto roles = {QPalette::Window, QPalette::Base, QPalette::Text};
    return std::all_of(roles.begin(), roles.end(), [&](QPalette::ColorRole role) {
        return QApplication::palette().color(role) == palette.color(role);
    });
}

} // namespace

void SkinPalette::applyFont(const QFont& font, double scalingFactor)
{
    IKThememLoader* const theme = KDrawHelper::currentTheme();
    QFont base = font;
    if (theme && theme->hasUserFont("_GlobalUserStyle", "text")) {
        const QFont own = theme->getUserFont("_GlobalUserStyle", "text", font);
        base.setFamily(own.family());
        base.setBold(own.bold());
        base.setItalic(own.italic());
    }
    const auto sized = [&](const char* property) {
        const int designPixels =
            theme ? theme->getFont("QApplication", property, QFont(), nullptr, true).pixelSize() : 0;
        QFont result = base;
        if (designPixels > 0)
            result.setPixelSize(int(krt::dpiScaledValue(designPixels) * scalingFactor));
        return inPoints(result);
    };
    // The family that is really used, which font dialogs select and texts name on other machines.
    base.setFamily(QFontInfo(sized("text")).family());
    QApplication::setFont(sized("text"));
    QApplication::setFont(sized("text-small"), "QToolBar"); // also for the widgets on it
}

QFont SkinPalette::inPoints(QFont font)
{
    constexpr double pointsPerInch = 72;
    if (font.pixelSize() > 0)
        font.setPointSizeF(font.pixelSize() * pointsPerInch / krt::logicalDpiY());
    return font;
}

void SkinPalette::replaceDesktops()
{
    if (!theShown.isEmpty() && isApplied(theShown.last()))
        return;
    const QPlatformTheme* const desktop = QGuiApplicationPrivate::platformTheme();
    const QPalette* const desktops = desktop ? desktop->palette(QPlatformTheme::SystemPalette) : nullptr;
    const QStyle* const style = usualStyle();
    if (!(desktops && isApplied(*desktops)) && !(style && isApplied(style->standardPalette())) &&
        std::none_of(theShown.cbegin(), theShown.cend(), isApplied))
        return;
    applyToApplication();
    // A program that sets its own palette again after each change would do so for ever.
    const QPalette shown = QApplication::palette();
    theShown.removeAll(shown);
    theShown.append(shown);
}

void SkinPalette::applyToApplication()
{
    QPalette palette = QApplication::style()->standardPalette();
    for (const auto& entry : Roles) {
        const QString property = entry.property;
        const QColor color = themeColor(property);
        if (color.isValid())
            palette.setColor(entry.role, color);
        const QColor inactive = themeColor(property + "-inactive");
        if (inactive.isValid())
            palette.setColor(QPalette::Inactive, entry.role, inactive);
        const QColor disabled = themeColor(property + "-disable");
        if (disabled.isValid())
            palette.setColor(QPalette::Disabled, entry.role, disabled);
    }
    theShown.removeAll(palette);
    theShown.append(palette);
    QApplication::setPalette(palette);
    QToolTip::setPalette(palette);
    // If the program has set its own palette again meanwhile, it applies to all widgets.
    if (!isApplied(palette))
        return;

    QPalette outlined = palette;
    setOutline(outlined, QPalette::All, themeColor("outline"));
    setOutline(outlined, QPalette::Disabled, themeColor("outline-disable"));
    for (const char* widget : OutlinedWidgets)
        QApplication::setPalette(outlined, widget);

    // The popup of a combo box is painted like a menu, with the window's colour. Message boxes look like the
    // toolkit's dialogs.
    const char* const grounds[][2] = {{"QMenu", "QMenu"}, {"QMessageBox", "NuvoContentDlg"}};
    for (const auto& [widget, themeClass] : grounds) {
        const QColor ground = KDrawHelper::getColorFromTheme(themeClass, "background", QColor());
        if (!ground.isValid())
            continue;
        QPalette own = palette;
        own.setColor(QPalette::Window, ground);
        QApplication::setPalette(own, widget);
    }

    // Selected rows don't depend on the focus. If a program sets only their background, their text is as in
    // Qt's own styles.
    QPalette views = palette;
    for (const QPalette::ColorRole role : {QPalette::Highlight, QPalette::HighlightedText})
        views.setColor(QPalette::Inactive, role, palette.color(QPalette::Active, role));
    QApplication::setPalette(views, "QAbstractItemView");

    // The style fills a progress bar with its palette's button colour, which is the same in every state.
    const QColor content = KDrawHelper::getColorFromTheme("QProgressBar", "content", QColor());
    if (content.isValid()) {
        palette.setColor(QPalette::Button, content);
        QApplication::setPalette(palette, "QProgressBar");
    }
}
