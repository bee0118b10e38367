#pragma once

#include "ui/controls/NuvoWidgetBase.h"

#include <QIcon>

#include <memory>

class NuvoIconWidget;
class NuvoLabel;

// An icon and a text in a row, both of which it owns. An empty text is hidden. If a part has been deleted,
// functions that concern it do nothing.
class CORVANE_EXPORT NuvoContentLabel : public NuvoWidgetBase
{
    Q_OBJECT
    Q_PROPERTY(QString themeClass READ getThemeClassName WRITE applyThemeClass)
    Q_PROPERTY(QString text READ text WRITE setText)
    Q_PROPERTY(QIcon icon READ icon WRITE setIcon)
    Q_PROPERTY(QSize iconSize READ iconSize WRITE setIconSize)
    Q_PROPERTY(bool wordWrap READ wordWrap WRITE setWordWrap)
    Q_PROPERTY(bool iconVisible READ isIconVisible WRITE setIconVisible)
    Q_PROPERTY(bool iconLoading READ isIconLoading WRITE setIconLoading)
    Q_PROPERTY(bool shrinkable READ shrinkable WRITE setShrinkable)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int textAreaWidth READ textAreaWidth WRITE setTextAreaWidth)
    Q_PROPERTY(int textContentLength READ textContentLength)
    Q_PROPERTY(int lineSpacing READ lineSpacing WRITE setLineSpacing)
    Q_PROPERTY(int actualLineSpacing READ actualLineSpacing)
    Q_PROPERTY(int actualLineHeight READ actualLineHeight)

public:
    explicit NuvoContentLabel(QWidget* parent = nullptr);
    ~NuvoContentLabel() override;

    NuvoIconWidget* iconWidget() const;
    NuvoLabel* textLabel() const;

    // Applies the theme class to the text.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString getThemeClassName() const;

    QString text() const;
    void setText(const QString& text);
    QIcon icon() const;
    // Hides the icon's place if the icon is null. setIconVisible() can show it again.
    void setIcon(const QIcon& icon);
    bool isIconVisible() const;
    void setIconVisible(bool visible);
    // Returns whether a turning ring replaces the icon.
    bool isIconLoading() const;
    void setIconLoading(bool loading);
    QSize iconSize() const;
    void setIconSize(const QSize& size);
    void setPainterOpacity(double opacity);

    QMargins iconMargins() const;
    void setIconMargins(const QMargins& margins);
    QMargins textMargins() const;
    void setTextMargins(const QMargins& margins);
    int spacing() const;
    void setSpacing(int spacing);
    // Sets where the icon is in its part of the row.
    void setIconAlignment(Qt::Alignment alignment);
    void setTextAlignment(Qt::Alignment alignment);
    Qt::Alignment textContentAlignment() const;
    void setTextContentAlignment(Qt::Alignment alignment);

    bool wordWrap() const;
    void setWordWrap(bool wrap);
    // Returns the fixed width in which the text wraps. Set 0 to remove it.
    int textAreaWidth() const;
    void setTextAreaWidth(int width);
    // Returns whether a text in one line is elided if it is too long. Otherwise, it widens the row.
    bool shrinkable() const;
    void setShrinkable(bool shrinkable);
    int textContentLength() const;
    int lineSpacing() const;
    void setLineSpacing(int spacing);
    int actualLineSpacing() const;
    int actualLineHeight() const;

protected:
    // Replaces the text label and deletes the present one. Takes ownership of `label`.
    void assignTextLabel(NuvoLabel* label);
    bool event(QEvent* event) override;

private Q_SLOTS:
    void onThemeClassChanged(const QString& themeClass);

private:
    class Private;
    const std::unique_ptr<Private> d;
};
