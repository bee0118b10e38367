#pragma once

#include "apps/services/RecentRecords.h"
#include "filedialog/RecentChoice.h"
#include "platform/Export.h"

#include <QWidget>

class KDrawRecentListCtrl;
class KSwitchButton;
class PaneDialog;
class QAbstractItemView;

// The recent files in the file dialog, with a choice of types. Follows KCoreApplication::recentFileProxy().
class CORVANE_EXPORT KRecentvisitContainter : public QWidget, public IRecentChoices
{
    Q_OBJECT

public:
    // The dialog must outlive the widget.
    explicit KRecentvisitContainter(PaneDialog* dialog, QWidget* parent = nullptr);

    QAbstractItemView* list() const;
    void addRecord(const RecordInfo& record);
    void removeRecord(const RecordInfo& record);
    // Chooses the type of a program's files. Call applyTypeFilter() afterwards.
    bool selectType(const QString& program);
    void applyTypeFilter();
    // Selects the file whose name the user types.
    void followTyping(const QString& name);
    // Sets whether OFD documents are listed.
    void setOfdShown(bool isShown);

    bool selectedRecord(RecentChoice& choice) const override;
    void downloadSelected() override;
    void openSelected() override;

private:
    void addTypes();
    void follow();
    void reload();
    void add(const RecordInfoList& records);

    PaneDialog* const m_dialog;
    KSwitchButton* const m_types;
    KDrawRecentListCtrl* const m_list;
    QStringList m_keys;
    bool m_isOfdShown = false;
};
