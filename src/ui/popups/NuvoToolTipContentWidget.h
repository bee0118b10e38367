#pragma once

#include "ui/controls/NuvoLabel.h"

class NuvoToolTip;

// A text that is as wide as necessary and wraps at its maximum width.
class NuvoToolTipContentLabelWidget : public NuvoLabel
{
    Q_OBJECT

public:
    explicit NuvoToolTipContentLabelWidget(QWidget* parent);

    QSize sizeHint() const override;
};

// The title and the text of a NuvoToolTip. A label is created with its first text and hidden while it is
// empty.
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
    // Gives the labels the theme classes that belong to the tool tip's. A text without a title has its own
    // class.
    void updateThemeClasses();

private:
    void show(NuvoLabel* label, const QString& text);

    NuvoToolTip* const m_toolTip;
    NuvoLabel* m_title = nullptr;
    NuvoLabel* m_text = nullptr;
    int m_textWidth = QWIDGETSIZE_MAX;
};
