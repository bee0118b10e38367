#pragma once

#include "ui/editors/NuvoComboBoxPopup.h"

class NuvoSearchComboBox;

// The popup of a search box. It shows the items that contain the search text. The field keeps the focus, and
// the box passes on the keys for the list.
class NuvoSearchComboBoxPopup : public NuvoComboBoxPopup
{
public:
    explicit NuvoSearchComboBoxPopup(NuvoSearchComboBox* comboBox);
    ~NuvoSearchComboBoxPopup() override;

    // Shows only the items that contain the text, ignoring case, or all if it is empty.
    void search(const QString& text);
    QString searchText() const;

    static bool isSameName(const QString& one, const QString& other);
    static bool isClosedBy(int key);
    // Returns whether the window is active, or one that belongs to it, such as its shadow.
    static bool isActiveWithItsOwn(const QWidget* window);

    bool event(QEvent* event) override;

protected:
    // Returns null if the program has set a filter of its own, which also filters the box.
    QAbstractProxyModel* filter() const override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
