#pragma once

#include "platform/Export.h"
#include "ui/skin/ThemedWidget.h"

#include <QLabel>

#include <memory>

// A text label with the colours, font and line spacing of its theme class. Settings made by the program have
// priority over the theme's. A text that is too long can end in an ellipsis.
class CORVANE_EXPORT NuvoLabel : public ThemedWidget<QLabel>
{
    Q_OBJECT
    Q_PROPERTY(QString themeClass READ getThemeClassName WRITE applyThemeClass)
    Q_PROPERTY(double textOpacity READ textOpacity WRITE setTextOpacity)
    Q_PROPERTY(bool themeShapeEnabled READ isThemeShapeEnabled WRITE setThemeShapeEnabled)
    Q_PROPERTY(bool multiLinesTextAutoElide READ multiLinesTextAutoElide WRITE setMultiLinesTextAutoElide)
    Q_PROPERTY(bool textAutoElide READ textAutoElide WRITE setTextAutoElide)
    Q_PROPERTY(bool wrapAnywhere READ wrapAnywhere WRITE setWrapAnywhere)
    Q_PROPERTY(bool textElided READ isTextElided)
    Q_PROPERTY(bool bold READ bold WRITE setBold)
    Q_PROPERTY(bool underline READ underline WRITE setUnderline)
    Q_PROPERTY(int pixelSize READ pixelSize WRITE setPixelSize)
    Q_PROPERTY(int pointSize READ pointSize WRITE setPointSize)
    Q_PROPERTY(int lineSpacing READ lineSpacing WRITE setLineSpacing NOTIFY lineSpacingChanged)
    Q_PROPERTY(int actualLineSpacing READ actualLineSpacing)
    Q_PROPERTY(int actualLineHeight READ actualLineHeight)
    Q_PROPERTY(int fixedLineHeight READ fixedLineHeight WRITE setFixedLineHeight)
    Q_PROPERTY(int lineCount READ lineCount)

public:
    explicit NuvoLabel(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());
    explicit NuvoLabel(const QString& text, QWidget* parent = nullptr,
                       Qt::WindowFlags flags = Qt::WindowFlags());
    ~NuvoLabel() override;

    bool isThemeShapeEnabled() const;
    void setThemeShapeEnabled(bool enabled);
    // Returns the name of the theme's property for the text colour, which is "text" by default.
    QString textPropName() const;
    void setCustomTextPropName(const QString& name);
    // Returns whether the label is painted and measured like a plain QLabel.
    bool isAsQLabel() const;
    void setAsQLabel(bool plain);

    // Sets the label's own colours. Those of the theme are ignored from then on.
    void setPalette(const QPalette& palette);
    double textOpacity() const;
    void setTextOpacity(double opacity);

    void setFont(const QFont& font);
    bool bold() const;
    void setBold(bool bold);
    bool underline() const;
    void setUnderline(bool underline);
    // Returns -1 if the size was set in points.
    int pixelSize() const;
    void setPixelSize(int size);
    int pointSize() const;
    void setPointSize(int size);

    // Returns the space between lines in screen pixels, before it is adapted to the user's font size.
    int lineSpacing() const;
    void setLineSpacing(int spacing);
    int actualLineSpacing() const;
    int actualLineHeight() const;
    // Returns the fixed height of each line, or -1 if it depends on the font.
    int fixedLineHeight() const;
    void setFixedLineHeight(int height);
    int lineCount() const;
    int linesForWidth(int width) const;

    // Returns whether a single line that is too long ends in an ellipsis. text() still returns the whole
    // text.
    bool textAutoElide() const;
    void setTextAutoElide(bool elide);
    bool multiLinesTextAutoElide() const;
    void setMultiLinesTextAutoElide(bool multipleLines);
    bool isTextElided() const;
    QString displayingText() const;
    // Returns whether wrapped text may break between any two characters.
    bool wrapAnywhere() const;
    void setWrapAnywhere(bool anywhere);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override;

Q_SIGNALS:
    void lineSpacingChanged();

protected:
    virtual QColor currentTextColor(const QString& themeClass, const QColor& fallback) const;
    virtual QColor disabledTextColor(const QString& themeClass, const QColor& fallback) const;
    virtual QColor highlightedTextColor(const QString& themeClass, const QColor& fallback) const;
    virtual QColor highlightedBackgroundColor(const QString& themeClass, const QColor& fallback) const;
    virtual Qt::TextElideMode textElideMode() const;
    // Gives the label the theme's colours before it is painted. Returns whether it has changed any.
    virtual bool presetPaletteProperty();

    bool event(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

protected Q_SLOTS:
    void onThemePropertiesRefresh() override;
    void onFontScalingFactorChanged() override;
    virtual void onTextChanged(const QString& text);

private:
    class Private;
    const std::unique_ptr<Private> d;
};
