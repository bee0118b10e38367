#pragma once

#include "ui/controls/NuvoWidget.h"
#include "ui/skin/NuvoThemeSupports.h"

class NuvoButtonGroupItem;

// A row or a column of buttons, of which at most one is the current one. The items are the group's children.
// Derived classes choose their class in createButton.
class CORVANE_EXPORT NuvoButtonGroup : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int itemBorderRadius READ itemBorderRadius WRITE setItemBorderRadius)
    Q_PROPERTY(Qt::Orientation orientation READ orientation WRITE setOrientation)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)

public:
    explicit NuvoButtonGroup(QWidget* parent = nullptr);
    ~NuvoButtonGroup() override;

    NuvoButtonGroupItem* addButton(const QString& text);
    NuvoButtonGroupItem* addButton(const QIcon& icon, const QString& text);
    // The caller deletes the item or takes it elsewhere. The current item stays the current one.
    virtual void removeButton(NuvoButtonGroupItem* item);
    int count() const;
    int indexOf(const NuvoButtonGroupItem* item) const;
    // Null for an item that was deleted.
    NuvoButtonGroupItem* itemAt(int index) const;

    // -1 while there is none.
    int currentIndex() const;
    bool setCurrentIndex(int index);

    int spacing() const;
    void setSpacing(int spacing);
    Qt::Orientation orientation() const;
    void setOrientation(Qt::Orientation orientation);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    // Of the items that there are.
    int itemBorderRadius() const;
    void setItemBorderRadius(int radius);
    void setItemContentsMargins(const QMargins& margins);
    // Of all items, later ones included.
    bool isItemsTextVisible() const;
    void setItemsTextVisible(bool visible);
    bool isItemsIconVisible() const;
    void setItemsIconVisible(bool visible);

    bool isItemTextVisible(int index) const;
    void setItemTextVisible(int index, bool visible);
    bool isItemIconVisible(int index) const;
    void setItemIconVisible(int index, bool visible);
    bool isItemVisible(int index) const;
    void setItemVisible(int index, bool visible);
    bool setItemText(int index, const QString& text);
    bool setItemIcon(int index, const QIcon& icon);

Q_SIGNALS:
    void currentIndexChanged(int index);

protected:
    virtual NuvoButtonGroupItem* createButton();
    // Creates an item and puts it at the end.
    virtual NuvoButtonGroupItem* initButton();
    void addButton(NuvoButtonGroupItem* item);
    NuvoButtonGroupItem* currentButton() const;
    void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    // Items as wide as the group, which gets its width from outside.
    void setFullWidth();
    // Spacing and direction, as the theme and the owner say.
    virtual void updateMainLayout();

protected Q_SLOTS:
    virtual void onButtonItemClicked();
    void onThemePropertiesRefreshed();

private:
    void ensureMainLayout();
    void removeInvalidButtons();
    QList<NuvoButtonGroupItem*> liveItems() const;
    void relayoutIfVisible();

    class Private;
    const std::unique_ptr<Private> d;
};
