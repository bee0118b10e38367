#pragma once

#include "servers/Servers.h"

#include <functional>

class QObject;

// Returns the test servers of this program.
servers::Servers& localServers();
// Starts the test servers, on another port if a program uses the usual one, and has this program trust them.
// If they can't start, returns false; localServers().error() says why.
bool startLocalServers();

// Starts the test servers and returns the product values with which this program alone uses them.
QByteArray valuesForLocalServers();
// Returns whether this program uses the test servers, by its own product values or the user's product file.
bool areLocalServersUsed();
// Removes the stored lists of plug-ins and apps if this program uses the test servers, because they can
// contain addresses of test servers that ran on another port. Call before plug-ins are used.
void forgetOtherServers();
// Moves the services of this program to the test servers until it ends. Calls `finished` with the error,
// which is empty on success, unless `context` is deleted first. Delete the result to cancel the move; the
// result is null if the move has already ended.
QObject* moveToLocalServers(QObject* context, const std::function<void(const QString& error)>& finished);
