#pragma once

#include "platform/Export.h"

#include <QWidget>

class KNameSpaceList;

// The other providers among the places of the file dialog.
class CORVANE_EXPORT KThirdCloudLeftbar : public QWidget
{
    Q_OBJECT

public:
    explicit KThirdCloudLeftbar(QWidget* parent = nullptr);

    // Those that the suite can use, such as "google".
    static QStringList providers();
    // What people call them.
    static QString nameOf(const QString& source);
    // As titles and lists of files name the provider's drive.
    static QString driveNameOf(const QString& source);
    void uncheckAll();

Q_SIGNALS:
    void sig_showThirdCloudPage(const QString& source);

private:
    KNameSpaceList* const m_list;
    const QStringList m_sources; // in the order of the list, whatever changes online meanwhile
};
