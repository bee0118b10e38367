#pragma once

#include "ui/controls/NuvoWidgetBase.h"

#include <QIcon>

#include <memory>

class NuvoIconWidget;
class NuvoLabel;

// An icon and a text in a row, both of which it owns. The text is hidden while there is none. What concerns
// a part that was deleted does nothing.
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

    // The text's.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString getThemeClassName() const;

    QString text() const;
    void setText(const QString& text);
    QIcon icon() const;
    // Hides the icon's place when there is no icon; setIconVisible shows it again.
    void setIcon(const QIcon& icon);
    bool isIconVisible() const;
    void setIconVisible(bool visible);
    // A ring turns in the icon's place.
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
    // Where each lies in its part of the row, and the text in its label.
    void setIconAlignment(Qt::Alignment alignment);
    void setTextAlignment(Qt::Alignment alignment);
    Qt::Alignment textContentAlignment() const;
    void setTextContentAlignment(Qt::Alignment alignment);

    bool wordWrap() const;
    void setWordWrap(bool wrap);
    // A width of the text's own, in which it wraps; 0 gives it up.
    int textAreaWidth() const;
    void setTextAreaWidth(int width);
    // Text in one line that elides instead of widening the row.
    bool shrinkable() const;
    void setShrinkable(bool shrinkable);
    int textContentLength() const;
    int lineSpacing() const;
    void setLineSpacing(int spacing);
    int actualLineSpacing() const;
    int actualLineHeight() const;

protected:
    // Takes the label in place of the present one, which it deletes.
    void assignTextLabel(NuvoLabel* label);
    bool event(QEvent* event) override;

private Q_SLOTS:
    void onThemeClassChanged(const QString& themeClass);

private:
    class Private;
    const std::unique_ptr<Private> d;
};
