using Engine;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The camera as the game steers by it.
[StandIn("camera modes and blends")]
public sealed class CameraKit
{
    /// Null before there is one.
    public Transform? CameraTrans { get; internal set; }
}
