#pragma once

// The name of the pipe on which the cloud service's process listens.
inline constexpr char CloudPipe[] = "zarn";
// The name of the event that exists while the process listens. Check it before connecting, to avoid a failed
// attempt.
inline constexpr char CloudProcessIsReady[] = "zarnIsReady";
