using Engine.Assets;

namespace Veyra.World.Cameras;

public sealed class EntranceCameraConfig : DataAsset
{
    /// The way of the flight in the player's space, from far away to where his camera will stand.
    public Vector3[] track = [new(0, 120, -60), new(10, 50, -35), new(6, 12, -14), new(0, 2, -3.6f)];

    /// Parts that are tested for walls.
    public int detectionSegmentCount = 24;
    public string[] collisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings"];
    public TweenParam switchTweenParam = new() { duration = 4, easeType = EaseType.CubicInOut };
}
