#pragma once

// Where the cloud service's process listens, and the event that there is while it does: whoever looks for it
// before connecting finds it out without a failure.
inline constexpr char CloudPipe[] = "zarn";
inline constexpr char CloudProcessIsReady[] = "zarnIsReady";
