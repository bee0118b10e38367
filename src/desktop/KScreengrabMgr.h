#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QSharedPointer>
#include <QVariant>

class QLibrary;
class QWidget;

namespace KscrnGrabHelper {

// Which of its dialogs the add-on shows; the numbers are the add-on's.
enum DlgType : qint32 { DlgType_Plain = 0 };

// What the add-on is handed; the order of the members is part of what both sides agree on.
struct ScrnGrabArgs_tag
{
    DlgType type = DlgType_Plain;
    QWidget* parent = nullptr;
    QMap<QString, QVariant> parameters;
    QObject* receiver = nullptr;
};

} // namespace KscrnGrabHelper

// Lets the user take a picture of the screen, through an add-on. GUI thread.
class CORVANE_EXPORT KScreengrabMgr
{
public:
    static KScreengrabMgr& instance();

    // 1: the picture is on the clipboard. -1: there is no such add-on.
    int trigger(KscrnGrabHelper::DlgType type, QWidget* parent, QMap<QString, QVariant> parameters,
                QObject* receiver);
    bool queryAbility(int ability);

private:
    KScreengrabMgr() = default;
    bool loadLibrary();

    QSharedPointer<QLibrary> m_library;
};
