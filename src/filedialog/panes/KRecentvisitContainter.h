#pragma once

#include "apps/services/RecentRecords.h"
#include "filedialog/RecentChoice.h"
#include "platform/Export.h"

#include <QWidget>

class KDrawRecentListCtrl;
class KSwitchButton;
class PaneDialog;
class QAbstractItemView;

// The files that were open lately, which the open dialog offers as a place of their own. It follows the
// program's recent files (KCoreApplication::recentFileProxy).
class CORVANE_EXPORT KRecentvisitContainter : public QWidget, public IRecentChoices
{
    Q_OBJECT

public:
    // The dialog outlives it.
    explicit KRecentvisitContainter(PaneDialog* dialog, QWidget* parent = nullptr);

    QAbstractItemView* list() const;
    void addRecord(const RecordInfo& record);
    void removeRecord(const RecordInfo& record);
    // Makes the type's button the chosen one; the list follows with applyTypeFilter().
    bool selectType(const QString& program);
    void applyTypeFilter();
    // OFD documents are only listed where the dialog offers them.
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
