using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class EntranceCameraConfig : DataAsset
{
    /// <summary>Path of the flight in the player's local space, from far away to the position of the normal camera.</summary>
    public Vector3[] track = [new(0, 120, -60), new(10, 50, -35), new(6, 12, -14), new(0, 2, -3.6f)];

    /// <summary>Number of sections of the path that are tested for walls.</summary>
    public int detectionSegmentCount = 24;
    public string[] collisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings"];
    public TweenParam switchTweenParam = new() { duration = 4, easeType = EaseType.CubicInOut };
}
