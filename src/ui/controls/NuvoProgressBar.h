#pragma once

#include "ui/controls/NuvoProgressWidget.h"

// A straight progress indicator with round ends and, if wanted, the percentage beside it. It fills from the
// side where reading begins, or from the bottom.
class CORVANE_EXPORT NuvoProgressBar : public NuvoProgressWidget
{
    Q_OBJECT
    Q_PROPERTY(Qt::Orientation orientation READ orientation WRITE setOrientation)
    Q_PROPERTY(Qt::Alignment alignment READ alignment WRITE setAlignment)
    Q_PROPERTY(bool invertedAppearance READ invertedAppearance WRITE setInvertedAppearance)
    Q_PROPERTY(int thickness READ thickness WRITE setThickness)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int minimumLength READ minimumLength WRITE setMinimumLength)

public:
    explicit NuvoProgressBar(QWidget* parent = nullptr);
    NuvoProgressBar(QWidget* parent, Qt::Orientation orientation, bool unused = false);
    ~NuvoProgressBar() override;

    Qt::Orientation orientation() const;
    // The end at which the bar lies. The text is at the other one.
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    bool invertedAppearance() const;

    // In pixels of the screen.
    int thickness() const;
    void setThickness(int thickness);
    int minimumLength() const;
    void setMinimumLength(int length);
    int spacing() const;
    void setSpacing(int spacing);

    QSize minimumSizeHint() const override;

public Q_SLOTS:
    void setOrientation(Qt::Orientation orientation);
    void setInvertedAppearance(bool inverted);

protected:
    virtual void resetOrientation(Qt::Orientation orientation);
    // 0 where the text has no room of its own.
    virtual int percentageTextAreaWidth(const KStyleOptionLiteProgress* option) const;
    virtual int percentageTextAreaHeight(const KStyleOptionLiteProgress* option) const;
    virtual Qt::Alignment defaultAlignment(Qt::Orientation orientation) const;

    void initStyleOption(KStyleOptionLiteProgress& option) const override;
    void drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                   double percentage) const override;
    QRect getShapeRect(const KStyleOptionLiteProgress* option) const override;
    QRect getTextRect(const KStyleOptionLiteProgress* option) const override;
    QGradient tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                      const QColor& color) const override;

private:
    Qt::Orientation m_orientation;
    int m_thickness = 0;
    int m_minimumLength = 0;
    bool m_isInverted = false;
    bool m_isAlignmentGiven = false;
};
