/*
 * Supplies the default answer for work items that a pool drops unrun: delete them.
 */
#include "runtime/threads/KRunnable.h"

namespace corvane {

KRunnable::KRunnable(QObject* parent)
    : QObject(parent)
{}

KRunnable::~KRunnable() = default;

bool KRunnable::canAutoDelete()
{
    return true;
}

} // namespace corvane

#include "moc_KRunnable.cpp"
