#include "ui/draw/style/KStyleLoader.h"

#include "runtime/KxLoggerLite.h"
#include "ui/draw/style/KStyleFactory.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/theme/NuvoSkin.h"

#include <private/qapplication_p.h>
#include <private/qstylesheetstyle_p.h>
#include <private/qwidget_p.h>

#include <QApplication>
#include <QPointer>
#include <QStyleFactory>

namespace {

// Keeps the fonts of widgets. If the program has a style sheet, a new style would give each widget the font
// that it had when it was first shown.
void keepFonts()
{
    const char* const savedFont = "_q_styleSheetWidgetFont"; // Qt's own property
    // Reads all fonts first, because a field passes its font on to the text widget inside.
    QVector<std::pair<QWidget*, QFont>> fonts;
    for (QWidget* const widget : QApplication::allWidgets()) {
        if (widget->property(savedFont).isValid())
            fonts.append({widget, QWidgetPrivate::get(widget)->localFont()});
    }
    for (const auto& [widget, font] : fonts) {
        widget->style()->polish(widget);
        // The same font is the saved one with the values of the style sheet, which must not outlive it.
        if (QWidgetPrivate::get(widget)->localFont() != font)
            widget->setProperty(savedFont, font);
    }
}

const QString Fusion = QStringLiteral("fusion");

// Returns whether the style is the one that the desktop gives to all programs. It can draw whole widgets
// itself, in colours that don't fit the skin, so the toolkit uses Fusion instead.
bool isDesktops(const QStyle* style)
{
    const QString desktops = QApplicationPrivate::desktopStyleKey().toLower();
    return !desktops.isEmpty() && desktops != Fusion && style->objectName().toLower() == desktops;
}

// Returns the application's style without the one that Qt puts around it if the program has a style sheet.
QStyle* applicationStyle()
{
    QStyle* const style = QApplication::style();
    return style->inherits("QStyleSheetStyle") ? static_cast<QStyleSheetStyle*>(style)->base : style;
}

// Returns the style that the program has chosen, without any proxies, or Fusion if it has chosen none.
QStyle* styleUnderneath()
{
    QStyle* style = applicationStyle();
    while (!isDesktops(style)) {
        const auto* const proxy = qobject_cast<QProxyStyle*>(style);
        if (!proxy)
            return style;
        style = proxy->baseStyle();
    }
    return QStyleFactory::create(Fusion);
}

[[maybe_unused]] const bool isRegistered = [] {
    NuvoSkin::setStyleSwitch([](const QString& styleName) { return KStyleLoader().switchStyle(styleName); });
    return true;
}();

} // namespace

KStyleLoader::KStyleLoader(QObject* parent)
    : QObject(parent)
{}

bool KStyleLoader::switchStyle(const QString& styleName)
{
    QStyle* style = KStyleFactory::createStyle(styleName);
    if (!style) {
        if (!styleName.isEmpty())
            KxLoggerLite::writeWarning("vuvizi", "Unknown application style: " + styleName);
        return true;
    }

    if (QApplication::style()->inherits("QStyleSheetStyle"))
        keepFonts();
    // The new style takes ownership of the one underneath, which would otherwise be deleted with the old
    // proxy.
    if (auto* proxy = qobject_cast<QProxyStyle*>(style))
        proxy->setBaseStyle(styleUnderneath());

    // Plasma sets its own style when the user chooses another look for the desktop.
    connect(
        style, &QObject::destroyed, qApp,
        [styleName] {
            if (isDesktops(applicationStyle()))
                KStyleLoader().switchStyle(styleName);
        },
        Qt::QueuedConnection);

    // When the style changes, the button boxes of open dialogs hide their buttons for a moment, which would
    // take the focus from them.
    const QPointer<QWidget> focused = QApplication::focusWidget();
    if (auto* nuvoStyle = qobject_cast<NuvoStyle*>(style))
        nuvoStyle->setStyleToApp();
    else
        QApplication::setStyle(style);
    if (focused && focused != QApplication::focusWidget())
        focused->setFocus();
    return true;
}
