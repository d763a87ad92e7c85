using System.Numerics;
using Engine.Assets;

namespace Veyra.World.Cameras;

/// Metres and seconds.
public sealed class DeathCameraConfig : DataAsset
{
    public float armLength = 1.8f;

    /// The glide to the head, and how long the view stays unsteady after it.
    public float focusPointSwitchDuration = 1.2f;
    public EaseType focusPointSwitchEaseType = EaseType.CubicOut;
    public float unsteadyDuration = 3;

    /// How wide it wanders at first and at last.
    public float maxShakeRange = 0.12f;
    public float minShakeRange = 0.01f;

    /// Radians a second.
    public float shakeSpeed = 1.6f;

    /// Before the view leaves him for whoever has killed him, and how long it turns there, stays near, and looks from above.
    public float rotateToMurdererDuration = 1.2f, focusMurdererDuration = 0.9f, closeupDuration = 1.5f;
    public EaseType focusMurdererEaseType = EaseType.CubicInOut;

    /// From his feet: what the view looks at, and from where.
    public Vector3 focusMurdererPointRelativePosition = new(0, 1.4f, 0);
    public Vector3 closeupLensRelativePosition = new(0.8f, 1.7f, 2.4f);
    public Vector3 birdViewLensRelativePosition = new(2, 9, 5);

    /// <summary>Layers of what the view doesn't pass through.</summary>
    public string[] collisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings"];
}
