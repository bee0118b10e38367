#pragma once

#include "filedialog/NavigationEntry.h"
#include "platform/Export.h"

#include <QListWidget>
#include <QPointer>

// The list of places on the left of the file dialog. It can contain separators and one widget. Places that a
// company forbids can't be chosen.
class CORVANE_EXPORT KNameSpaceList : public QListWidget
{
    Q_OBJECT

public:
    explicit KNameSpaceList(int id, QWidget* parent = nullptr);
    ~KNameSpaceList() override;

    // Replaces the entries. The chosen place stays chosen.
    void setEntries(const NavigationEntries& entries);
    const NavigationEntries& entries() const { return m_entries; }
    // Sets the widget for the entry of the kind EmbeddedWidget. Doesn't take ownership of `widget`.
    void setEmbeddedWidget(QWidget* widget);

    // Returns the chosen place, also while the arrow keys move through the list.
    int currentItemId() const { return m_chosenId; }
    // Marks the place, or none for NavigationId::None. With `notify`, also emits placeChosen(). Returns false
    // if the place isn't in the list.
    bool selectItemById(int id, bool notify = false);
    bool isSelectable(int id) const;
    // Lets the user choose only this place, or every place for NavigationId::None.
    void setLockedItem(int id);

Q_SIGNALS:
    void placeChosen(int id);

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    void addEntry(const NavigationEntry& entry);
    void showState(int row);
    void markChosen();
    void choose(const QListWidgetItem* item);

    NavigationEntries m_entries;
    QPointer<QWidget> m_widget;
    int m_chosenId = NavigationId::None;
    int m_lockedId = NavigationId::None;
};
