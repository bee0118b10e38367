#pragma once

#include "ui/controls/NuvoWidget.h"

#include <QIcon>
#include <QVector>

// Shows one person, or several as a row of overlapping circles or a square of tiles. A person is an image, or
// a coloured tile with a part of the name. Call update() after adding or removing people.
class CORVANE_EXPORT NuvoAvatarWidget : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(DisplayMode displayMode READ displayMode WRITE setDisplayMode)
    Q_PROPERTY(int displayCount READ displayCount WRITE setDisplayCount)
    Q_PROPERTY(int maxDisplayableCount READ curMaxDisplayableCount)
    Q_PROPERTY(int itemCount READ itemCount)
    Q_PROPERTY(int itemLength READ itemLength WRITE setItemLength)
    Q_PROPERTY(int itemSpacing READ itemSpacing WRITE setItemSpacing)
    Q_PROPERTY(int gearTailingPrecision READ gearTailingPrecision WRITE setGearTailingPrecision)
    Q_PROPERTY(int gearInnerGapping READ gearInnerGapping WRITE setGearInnerGapping)
    Q_PROPERTY(int gridBorderRadius READ gridBorderRadius WRITE setGridBorerRadius)
    Q_PROPERTY(bool gridAutoBorderRadius READ gridAutoBorderRadius WRITE setGridAutoBorderRadius)
    Q_PROPERTY(bool gridPreferFullStrentch READ gridPreferFullStrentch WRITE setGridPreferFullStrentch)
    Q_PROPERTY(bool individualTooltipMode READ individualTooltipMode WRITE setIndividualTooltipMode)
    Q_PROPERTY(bool externalTooltipMode READ externalTooltipMode WRITE setExternalTooltipMode)
    Q_PROPERTY(QIcon defaultAvatarIcon READ defaultAvatarIcon WRITE setDefaultAvatarIcon)

public:
    enum DisplayMode { DM_Single, DM_Gear, DM_Grid };
    Q_ENUM(DisplayMode)

    struct RealtiveInfo
    {
        QString name;
        QString identifier;
        QPixmap pixmap;
        QColor color;
        int order = -1;
    };

    explicit NuvoAvatarWidget(QWidget* parent = nullptr);
    ~NuvoAvatarWidget() override;

    // Adds a person. Those with an order come first, in ascending order. Returns false if the identifier
    // exists already.
    bool addItem(const QString& name, const QColor& color, int order = -1,
                 const QString& identifier = QString());
    // Adds a person with an image. If `scaled` is set, the image is stored in the size in which it is
    // displayed.
    bool addItem(const QString& name, const QPixmap& pixmap, int order = -1,
                 const QString& identifier = QString(), bool scaled = true);
    bool removeItem(const QString& identifier);
    bool removeItem(int index);
    bool clearItems();
    bool hasItemWithName(const QString& name) const;
    bool hasItemWithIdentifier(const QString& identifier) const;
    int itemCount() const;

    DisplayMode displayMode() const;
    void setDisplayMode(DisplayMode mode);
    // Returns the maximum number of people that are shown. By default, it depends on the mode.
    int displayCount() const;
    bool setDisplayCount(int count);
    int curMaxDisplayableCount() const;
    int itemLength() const;
    void setItemLength(int length);
    int itemSpacing() const;
    void setItemSpacing(int spacing);

    // Returns the maximum number of digits for the number of people, which is shown at the end of the row. If
    // it is 0, three dots are shown instead.
    int gearTailingPrecision() const;
    void setGearTailingPrecision(int digits);
    int gearInnerGapping() const;
    void setGearInnerGapping(int gap);
    int gridBorderRadius() const;
    void setGridBorerRadius(int radius);
    bool gridAutoBorderRadius() const;
    void setGridAutoBorderRadius(bool automatic);
    // Returns whether the tiles are arranged so that none is empty.
    bool gridPreferFullStrentch() const;
    void setGridPreferFullStrentch(bool prefer);

    // Returns whether each person has a tool tip.
    bool individualTooltipMode() const;
    void setIndividualTooltipMode(bool individual);
    // Returns whether the owner shows the tool tips. The widget then only emits signals for them.
    bool externalTooltipMode() const;
    void setExternalTooltipMode(bool external);
    QIcon defaultAvatarIcon() const;
    void setDefaultAvatarIcon(const QIcon& icon);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

Q_SIGNALS:
    // Emitted when a tool tip is needed. `name` and `identifier` are empty if it is for the whole widget.
    void externalTooltipRequested(const QString& name, const QString& identifier, const QRect& rect);
    void externalTooltipQuitInform();

protected:
    virtual void drawWithGridStyle(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawWithGearStyle(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawWithSingleStyle(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawAvatar(QPainter* painter, const RealtiveInfo& item, const QRect& rect) const;
    virtual void drawEllipsisIndicator(QPainter* painter, const QRect& rect) const;
    // Draws the ring of a circle, sets innerRect to the area inside it, and clips the painter to that area.
    virtual void preDrawBackground(QPainter* painter, const QRect& rect, QRect& innerRect, int length,
                                   int spacing) const;
    virtual QString gearTailingString() const;
    virtual QString shortenName(const QString& name) const;

    bool doAddItem(const QString& name, const QPixmap& pixmap, const QColor& color, int order,
                   const QString& identifier);
    void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    bool event(QEvent* event) override;

private:
    struct Place
    {
        QRect rect;
        int item; // -1 for the end of the row or an empty tile
    };

    const QVector<RealtiveInfo>& items() const;
    int currentGridSideCount() const;
    int currentItemSpacing() const;
    int circleLength() const;
    QVector<Place> singlePlace(const QRect& rect) const;
    QVector<Place> gearPlaces(const QRect& rect) const;
    QVector<Place> gridPlaces(const QRect& rect) const;
    QVector<Place> visiblePlaces(const QRect& rect) const;
    QColor themeColor(const char* property, const QColor& usual) const;
    void showTip(const QPoint& position);
    void relayoutPeople();

    friend class AccessibleAvatars;
    class Private;
    const std::unique_ptr<Private> d;
};
