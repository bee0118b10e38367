#include "ui/editors/NuvoTextEditorScrollBar.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/editors/NuvoAbstractTextEditor.h"

NuvoTextEditorScrollBar::NuvoTextEditorScrollBar(QWidget* parent)
    : NuvoScrollBar(parent)
{
    setAutoFillBackground(false);
    setSubLineButtonVisible(false);
    setAddLineButtonVisible(false);
    const auto* const editor = qobject_cast<const NuvoAbstractTextEditor*>(parent);
    const QString themeClass = editor ? "ScrollBar_Of_" + editor->getThemeClassName() : QString();
    if (KDrawHelper::hasThemeClass(themeClass))
        setThemeClassName(themeClass);
}

QRect NuvoTextEditorScrollBar::actualRect(const QRect& rect)
{
    const auto* const editor = qobject_cast<const NuvoAbstractTextEditor*>(parentWidget());
    return editor ? editor->scrollBarRect(orientation(), rect) : rect;
}

#include "moc_NuvoTextEditorScrollBar.cpp"
