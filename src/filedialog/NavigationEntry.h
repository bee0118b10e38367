#pragma once

#include "filedialog/DialogPlace.h"

#include <QString>
#include <QVector>

// Numbers of the places in the file dialog's list. Reports and the names of widgets use them.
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

// Numbers of the file dialog's controls. Each widget has its number as its object name, by which other parts
// of the suite find it.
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

// A row of the file dialog's list of places.
struct NavigationEntry
{
    enum Kind { Place = 1, Separator = 2, EmbeddedWidget = 3 };

    Kind kind = Place;
    int id = NavigationId::None;
    QString text;
    // The name of one of the library's icons, or the path of an image.
    QString icon;
    // The place's folder. Invalid if it isn't known yet or if the place exists only in the cloud.
    DialogPlace location;
    // Whether folders in the location belong to this place, too.
    bool matchDescendants = false;
    // The ID by which the cloud knows the place.
    QString recordId;
    QString recordName;
    // Whether the place is visible but can't be chosen.
    bool isForbidden = false;
    QString forbiddenReason;
};

using NavigationEntries = QVector<NavigationEntry>;

// Returns the row of the place, or -1 if it isn't in the list.
CORVANE_EXPORT int indexOfId(const NavigationEntries& entries, int id);
// Returns the entries without separators that have nothing before or after them.
NavigationEntries withoutEmptyGroups(const NavigationEntries& entries);
