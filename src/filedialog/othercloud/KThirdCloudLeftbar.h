#pragma once

#include "platform/Export.h"

#include <QWidget>

class KNameSpaceList;

// The list of other cloud providers among the places of the file dialog.
class CORVANE_EXPORT KThirdCloudLeftbar : public QWidget
{
    Q_OBJECT

public:
    explicit KThirdCloudLeftbar(QWidget* parent = nullptr);

    // Returns the providers that the suite can use now, such as "google".
    static QStringList providers();
    // Returns the provider's name for users.
    static QString nameOf(const QString& source);
    // Returns the name of the provider's drive for users.
    static QString driveNameOf(const QString& source);
    void uncheckAll();

Q_SIGNALS:
    void sig_showThirdCloudPage(const QString& source);

private:
    KNameSpaceList* const m_list;
    const QStringList m_sources; // in the order of the list; providers() can change later
};
