#pragma once

#include "ui/controls/NuvoWidget.h"
#include "ui/skin/NuvoThemeSupports.h"

class NuvoButtonGroupItem;

// A row or column of buttons, one of which can be the current one. The items are the group's children.
// Derived classes create their items in createButton().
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
    // Removes the item without deleting it. The current item stays the current one.
    virtual void removeButton(NuvoButtonGroupItem* item);
    int count() const;
    int indexOf(const NuvoButtonGroupItem* item) const;
    // Returns the item, or null if it has been deleted.
    NuvoButtonGroupItem* itemAt(int index) const;

    // Returns the index of the current item, or -1 if there is none.
    int currentIndex() const;
    bool setCurrentIndex(int index);

    int spacing() const;
    void setSpacing(int spacing);
    Qt::Orientation orientation() const;
    void setOrientation(Qt::Orientation orientation);
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    // Returns the radius of the present items' corners.
    int itemBorderRadius() const;
    void setItemBorderRadius(int radius);
    void setItemContentsMargins(const QMargins& margins);
    // Returns whether all items, including later ones, show their text.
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
    // Creates an item and adds it at the end.
    virtual NuvoButtonGroupItem* initButton();
    void addButton(NuvoButtonGroupItem* item);
    NuvoButtonGroupItem* currentButton() const;
    void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    // Makes the items as wide as the group.
    void setFullWidth();
    // Updates spacing and direction from the theme and the owner's settings.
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
