#include "ui/draw/style/KStyleLoader.h"

#include "runtime/KxLoggerLite.h"
#include "ui/draw/style/KStyleFactory.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/theme/NuvoSkin.h"

#include <private/qstylesheetstyle_p.h>
#include <private/qwidget_p.h>

#include <QApplication>
#include <QPointer>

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

    // The new style takes ownership of the platform's style, which would otherwise be deleted with the old
    // proxy.
    QStyle* platformStyle = QApplication::style();
    // If the program has a style sheet, Qt puts its own style around that of the program, also around the new
    // one.
    if (platformStyle->inherits("QStyleSheetStyle")) {
        platformStyle = static_cast<QStyleSheetStyle*>(platformStyle)->base;
        keepFonts();
    }
    if (const auto* proxy = qobject_cast<QProxyStyle*>(platformStyle))
        platformStyle = proxy->baseStyle();
    if (auto* proxy = qobject_cast<QProxyStyle*>(style))
        proxy->setBaseStyle(platformStyle);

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
