#pragma once

#include "filedialog/DialogPlace.h"

#include <QString>
#include <QVector>

// The places of the file dialog's navigation list by number. Widgets that stand for a place are named like
// it, and reports tell places by it.
namespace NavigationId {
enum : int {
    None = -1,
    FirstRecentFolder = 7000,
    LastRecentFolder = 7004,
    Recent = 8003,
    Desktop = 8004,
    Documents = 8005,
    Computer = 8006,
    PersonalCloud = 8017,
    TeamCircle = 8018,
    CloudPage = 8032,
    GroupSpace = 8033,
    ReceivedShares = 8034,
    ShareFolder = 8044,
    OtherClouds = 8046,
    MyCompanyDocuments = 8047,
    TeamDocuments = 8048,
    Pictures = 8049,
    Education = 8050,
    FirstCompany = 10000,
};
}

// The controls of the file dialog by number. Widgets are named by it, so that other parts of the suite find
// them.
namespace ControlId {
enum : int {
    FileName = 1148,
    Back = 8000,
    Up = 8001,
    NewFolder = 8002,
    ViewMode = 8008,
    Places = 8009,
    Confirm = 8010,
    Cancel = 8011,
    FileType = 8013,
    Maximize = 8014,
    Close = 8015,
    Encrypt = 8019,
    Location = 8021,
    OpenSaved = 8022,
    AddedPlace = 8024,
    SearchBox = 8025,
    SearchResults = 8026,
    MaintainCompatibility = 8031,
    CallersFolder = 8036,
    AccountEncryption = 8037,
    PhonePictures = 8038,
    CloudSync = 8039,
    ResourceClip = 8045,
    PictureEffect = 8051,
};
}

// One row of the navigation list, with the place that it leads to.
struct NavigationEntry
{
    enum Kind { Place = 1, Separator = 2, EmbeddedWidget = 3 };

    Kind kind = Place;
    int id = NavigationId::None;
    QString text;
    // Of one of the library's icons.
    QString icon;
    // Invalid as long as it isn't known, and for places of the cloud that have no folder on this machine.
    DialogPlace location;
    // Whether what lies in the location counts as this place too.
    bool matchDescendants = false;
    // How the cloud knows the place.
    QString recordId;
    QString recordName;
    // The place can be seen but not chosen, and this is why.
    bool isForbidden = false;
    QString forbiddenReason;
};

using NavigationEntries = QVector<NavigationEntry>;

// -1 when there is none.
CORVANE_EXPORT int indexOfId(const NavigationEntries& entries, int id);
// Without separators that separate nothing.
NavigationEntries withoutEmptyGroups(const NavigationEntries& entries);
