/*
 * Decides whether a widget is already a themed control, could be replaced by one, or is neither.
 * classifyControl walks from the widget's own class up through its base classes and looks each
 * name up in a table that pairs themed classes with the classes they replace.
 */
#include "ui/skin/SkinnableClasses.h"

#include <QVariant>
#include <QWidget>

#include <algorithm>

namespace {

// Classes by name, so that this file doesn't depend on the controls.
const struct Entry
{
    const char* themedClass;
    // Empty if the themed class replaces nothing. No class name is empty, so such a row is found
    // only by its themed class.
    const char* replacedClass;
    // A property. Widgets of the class that have it needn't be replaced.
    const char* exception;
} Entries[] = {
    {"NuvoButton", "QAbstractButton", "toolButtonStyle"},
    {"NuvoCheckBox", "QCheckBox", nullptr},
    {"NuvoRadioButton", "QRadioButton", nullptr},
    {"NuvoSwitch", "", nullptr},
    {"NuvoLineEditor", "QLineEdit", nullptr},
    {"NuvoPlainTextEditor", "QPlainTextEdit", nullptr},
    {"NuvoRichTextEditor", "QTextEdit", nullptr},
    {"NuvoComboBox", "QComboBox", nullptr},
    {"NuvoSpinEditor", "QAbstractSpinBox", nullptr},
    {"NuvoLabel", "QLabel", "pixmap"},
    {"NuvoSlider", "QSlider", nullptr},
    {"NuvoProgressRing", "NuvoWaitingWidget", nullptr},
    {"NuvoProgressBar", "QProgressBar", nullptr},
    {"NuvoDialog", "QDialog", nullptr},
    {"NuvoContentDlg", "QMessageBox", nullptr},
};

// Compares exact names in the chosen column. The result points into the table, so two equal
// pointers mean the same row.
const Entry* find(const char* Entry::*column, const char* className)
{
    const auto found = std::find_if(std::begin(Entries), std::end(Entries), [&](const Entry& entry) {
        return qstrcmp(entry.*column, className) == 0;
    });
    return found == std::end(Entries) ? nullptr : found;
}

} // namespace

ControlKind classifyControl(const QWidget* widget)
{
    if (!widget)
        return ControlKind::None;
    const QWidget* const parent = widget->parentWidget();
    const Entry* const around =
        parent ? find(&Entry::themedClass, parent->metaObject()->className()) : nullptr;
    // The most derived class comes first, so a QCheckBox matches its own row before that of its
    // base QAbstractButton.
    for (const QMetaObject* type = widget->metaObject(); type; type = type->superClass()) {
        if (find(&Entry::themedClass, type->className()))
            return ControlKind::Themed;
        const Entry* const entry = find(&Entry::replacedClass, type->className());
        // A widget directly inside the themed control that replaces its class is part of that
        // control and must stay.
        if (entry && entry == around)
            return ControlKind::None;
        // A QToolButton has toolButtonStyle, so the QAbstractButton row doesn't apply and the walk
        // goes on to None.
        if (entry && (!entry->exception || widget->property(entry->exception).isNull()))
            return ControlKind::Replaceable;
    }
    return ControlKind::None;
}
