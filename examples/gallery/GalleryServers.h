#pragma once

#include "servers/Servers.h"

#include <functional>

class QObject;

// The suite's servers in small, as this program runs them: trusted by this program.
servers::Servers& localServers();
// On another port when a program has the usual one. False when they can't start; their error() says why.
bool startLocalServers();

// Starts them and returns the product values with which this program, and no other, talks to them.
QByteArray valuesForLocalServers();
// Whether this program does, by these values or by the user's product file.
bool areLocalServersUsed();
// Has the services of this program answer there, from now until it ends. The callback is told what went
// wrong, nothing when all went well, as long as the context lives. Deleting the result calls it off; it's
// null when it is over already.
QObject* moveToLocalServers(QObject* context, const std::function<void(const QString& error)>& finished);
