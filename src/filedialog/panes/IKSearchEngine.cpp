/*
 * Gives the abstract search engine its constructor and its moc code.
 */
#include "filedialog/panes/IKSearchEngine.h"

IKSearchEngine::IKSearchEngine(QObject* parent)
    : QObject(parent)
{}

#include "moc_IKSearchEngine.cpp"
