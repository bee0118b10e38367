#pragma once

#include <QMap>
#include <QString>

#include <atomic>

// Information that KHostSysInfoUtils stores, as text for users. Each has one bit, so that several can be
// requested together.
enum HostFact : int {
    SystemName = 0x1,
    SystemBuild = 0x2,
    SystemVersion = 0x4,
    SystemArchitecture = 0x8,
    ProcessorName = 0x10,
    ProcessorSpeed = 0x20,
    MainBoard = 0x40,
    GraphicsNames = 0x80, // values of several devices are joined by HostFactSeparator
    GraphicsMemory = 0x100,
    GraphicsDrivers = 0x200,
    MemoryTypes = 0x400,
    MemorySpeeds = 0x800,
    MemoryUsed = 0x1000,
    MemoryTotal = 0x2000,
    SystemDrive = 0x4000,
    SystemDriveUsed = 0x8000,
    SystemDriveTotal = 0x10000,
    ExtraDriveUsed = 0x20000,
    ExtraDriveTotal = 0x40000,
    DirectorySize = 0x80000,
    SystemLanguage = 0x100000,
    TimeZone = 0x200000,
};

constexpr char HostFactSeparator[] = "<##>";

struct HostFactsRequest
{
    int facts = 0;
    QString extraDrive;
    QString directory;
};

// Returns the requested information, keyed by HostFact. Call it in the background, because it can take long.
// If isCancelled gets set, the rest is missing.
QMap<int, QString> collectHostFacts(const HostFactsRequest& request, const std::atomic_bool& isCancelled);
