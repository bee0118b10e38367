#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <memory>

class NuvoSearchComboBoxPopup;

// A combo box with a search field: the list shows only items that contain the typed text, ignoring case. The
// box itself always has all items. The arrow keys move through the list while the cursor stays in the field.
// The item is reported when the user chooses it or leaves the field.
class CORVANE_EXPORT NuvoSearchComboBox : public NuvoComboBox
{
    Q_OBJECT
    Q_PROPERTY(bool arrowVisible READ isArrowVisible WRITE setArrowVisible)
    Q_PROPERTY(bool autoSelectAll READ autoSelectAll WRITE setAutoSelectAll)
    Q_PROPERTY(PopupPolicy popupPolicy READ popupPolicy WRITE setPopupPolicy)
    Q_PROPERTY(int currentIndex READ currentIndex WRITE setMappedIndex)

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

    // Returns the model that was set. If this is a program's filter, returns the model behind it.
    QAbstractItemModel* model() const;
    // Sets the model. Takes ownership of it if it has no parent. If the model is a QSortFilterProxyModel, a
    // search sets its filter string, and the box also has only the matches while it lasts.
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
    void inputMethodEvent(QInputMethodEvent* event) override;

private Q_SLOTS:
    void onEditorClicked();
    void showLoading();
    void hideLoading();

private:
    // Reports texts and ends a search.
    friend class NuvoComboBox;
    // Ends a search.
    friend class NuvoSearchComboBoxPopup;

    NuvoComboBoxPopup* newPopup() override;
    void reportText(const QString& text);
    void init();
    void followWindow();
    void search(const QString& text);
    void mark(const QModelIndex& item);
    void showAllItems();
    void followItems();
    // Goes to the next match in a direction, 1 or -1. Returns false if the user isn't searching.
    bool moveInMatches(int step);
    void finishSearch(bool isLeft);
    int rowNamed(const QString& text) const;
    QModelIndex match();
    // Sets the row, but leaves a search unchanged if it is the current one: a data mapper also sets the row
    // that it has just stored, and the user may still be typing.
    void setMappedIndex(int row);
    NuvoSearchComboBoxPopup* list();

    class Private;
    const std::unique_ptr<Private> d;
};
