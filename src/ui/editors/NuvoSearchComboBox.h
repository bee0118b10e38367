#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <memory>

// A combo box with a search field: the list shows only items that contain the typed text, ignoring case. The
// arrow keys move through the list while the cursor stays in the field. When an item has been chosen or the
// focus has left, the box has all items again.
class CORVANE_EXPORT NuvoSearchComboBox : public NuvoComboBox
{
    Q_OBJECT
    Q_PROPERTY(bool arrowVisible READ isArrowVisible WRITE setArrowVisible)
    Q_PROPERTY(bool autoSelectAll READ autoSelectAll WRITE setAutoSelectAll)
    Q_PROPERTY(PopupPolicy popupPolicy READ popupPolicy WRITE setPopupPolicy)
    Q_PROPERTY(int currentIndex READ rowAmongAll WRITE setRowAmongAll)

public:
    // The events that open the list automatically.
    enum PopupPolicy {
        PP_AlwaysOff = 0,
        PP_WhenFocusIn = 1,
        PP_WhenMouseClicked = 2,
        PP_WhenInputted = 4,
        PP_AlwaysOn = PP_WhenFocusIn | PP_WhenMouseClicked | PP_WhenInputted
    };
    Q_ENUM(PopupPolicy)

    explicit NuvoSearchComboBox(QWidget* parent = nullptr,
                                NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoSearchComboBox() override;

    // Returns the model that was set, with all items. The rows of the box only count the items that the
    // search has found.
    QAbstractItemModel* model() const;
    // Sets the model. Takes ownership of it if it has no parent.
    void setModel(QAbstractItemModel* model);

    // Shows the arrow, or a button that clears the field.
    void setArrowVisible(bool visible);
    bool autoSelectAll() const;
    void setAutoSelectAll(bool selectAll);
    PopupPolicy popupPolicy() const;
    void setPopupPolicy(PopupPolicy policy);

    void showPopup() override;
    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private Q_SLOTS:
    void onEditorClicked();
    void onEditorTextChanged(const QString& text);
    void showLoading();
    void hideLoading();

private:
    NuvoComboBoxPopup* newPopup() override;
    void init();
    void followWindow();
    void updateModelFilter(const QString& search);
    void filterItems(const QString& search);
    void endSearch();
    bool chooseItem(const QString& text);
    void chooseTypedItem();
    // Returns the current item's row among all items, also during a search. A data mapper stores this row.
    int rowAmongAll() const;
    void setRowAmongAll(int row);

    class Private;
    const std::unique_ptr<Private> d;
};
