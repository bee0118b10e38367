/*
 * Holds a function for KThreadPool, whose work() reads it through friend access.
 */
#include "runtime/threads/KTask.h"

namespace corvane {

KTask::KTask(std::function<void()> function)
    : m_function(std::move(function))
{}

void KTask::run() {}

} // namespace corvane

#include "moc_KTask.cpp"
