#pragma once

#include "ui/editors/NuvoComboBox.h"

#include <memory>

// A combo box whose editor is a search field: what is typed leaves the items that contain it, in any letter
// case. The arrow keys move in the list while the cursor stays in the field.
class CORVANE_EXPORT NuvoSearchComboBox : public NuvoComboBox
{
    Q_OBJECT
    Q_PROPERTY(bool arrowVisible READ isArrowVisible WRITE setArrowVisible)
    Q_PROPERTY(bool autoSelectAll READ autoSelectAll WRITE setAutoSelectAll)
    Q_PROPERTY(PopupPolicy popupPolicy READ popupPolicy WRITE setPopupPolicy)

public:
    // What opens the list by itself.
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

    // The one that was set. Rows of the box count what the search has left.
    QAbstractItemModel* model() const;
    // The box owns it from then on.
    void setModel(QAbstractItemModel* model);

    // A button that clears the field takes the place of a hidden arrow.
    void setArrowVisible(bool visible);
    bool autoSelectAll() const;
    void setAutoSelectAll(bool selectAll);
    PopupPolicy popupPolicy() const;
    void setPopupPolicy(PopupPolicy policy);

    void showPopup() override;
    bool eventFilter(QObject* watched, QEvent* event) override;

protected:
    void showEvent(QShowEvent* event) override;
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
    void updateModelFilter(const QString& text);

    class Private;
    const std::unique_ptr<Private> d;
};
