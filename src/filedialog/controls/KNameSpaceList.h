#pragma once

#include "filedialog/NavigationEntry.h"
#include "platform/Export.h"

#include <QListWidget>
#include <QPointer>

// The places on the left of the file dialog: local ones, the clouds', lines between groups, and one widget
// that the dialog puts among them. Places that a company forbids can't be chosen, nor others while the list
// is locked on one.
class CORVANE_EXPORT KNameSpaceList : public QListWidget
{
    Q_OBJECT

public:
    explicit KNameSpaceList(int id, QWidget* parent = nullptr);
    ~KNameSpaceList() override;

    // The chosen place stays chosen.
    void setEntries(const NavigationEntries& entries);
    const NavigationEntries& entries() const { return m_entries; }
    // Stands for the entry of that kind. The list doesn't own it.
    void setEmbeddedWidget(QWidget* widget);

    // The one chosen last, also while the arrow keys are on the way to another.
    int currentItemId() const { return m_chosenId; }
    // NavigationId::None chooses none. With notify as if the person had done it.
    bool selectItemById(int id, bool notify = false);
    bool isSelectable(int id) const;
    // Only this place can be chosen.
    void setLockedItem(int id);

Q_SIGNALS:
    void placeChosen(int id);

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    void addEntry(const NavigationEntry& entry);
    void showState(int row);
    void choose(const QListWidgetItem* item);

    NavigationEntries m_entries;
    QPointer<QWidget> m_widget;
    int m_chosenId = NavigationId::None;
    int m_lockedId = NavigationId::None;
};
