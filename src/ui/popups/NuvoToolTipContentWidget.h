#pragma once

#include "ui/controls/NuvoLabel.h"

class NuvoToolTip;

// Text that is as wide as it needs to be, up to its maximum width, where it wraps.
class NuvoToolTipContentLabelWidget : public NuvoLabel
{
    Q_OBJECT

public:
    explicit NuvoToolTipContentLabelWidget(QWidget* parent);

    QSize sizeHint() const override;
};

// The title of a tool tip above its text. A label comes into being with its first text, and is hidden while
// it has none.
class NuvoToolTipContentWidget : public QWidget
{
    Q_OBJECT

public:
    explicit NuvoToolTipContentWidget(NuvoToolTip* toolTip);

    NuvoLabel* titleLabel() const { return m_title; }
    NuvoLabel* textLabel() const { return m_text; }
    void setTitle(const QString& title);
    void setText(const QString& text);
    void setTextWidth(int width);
    bool hasSeveralLines() const;
    // The labels' classes are named after the tool tip's; text without a title has one of its own.
    void updateThemeClasses();

private:
    void show(NuvoLabel* label, const QString& text);

    NuvoToolTip* const m_toolTip;
    NuvoLabel* m_title = nullptr;
    NuvoLabel* m_text = nullptr;
    int m_textWidth = QWIDGETSIZE_MAX;
};
