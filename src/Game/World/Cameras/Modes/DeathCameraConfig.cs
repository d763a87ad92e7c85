using System.Numerics;
using Engine.Assets;

namespace Veyra.World.Cameras;

/// <summary>Settings of the camera after the player's death. Lengths are in metres, times in seconds.</summary>
public sealed class DeathCameraConfig : DataAsset
{
    public float armLength = 1.8f;

    /// <summary>Duration of the movement to the player's head.</summary>
    public float focusPointSwitchDuration = 1.2f;
    public EaseType focusPointSwitchEaseType = EaseType.CubicOut;

    /// <summary>Time for which the view sways after the camera has reached the player's head.</summary>
    public float unsteadyDuration = 3;

    /// <summary>Amplitude of the swaying at its start.</summary>
    public float maxShakeRange = 0.12f;

    /// <summary>Amplitude of the swaying at its end.</summary>
    public float minShakeRange = 0.01f;

    /// <summary>Speed of the swaying in radians per second.</summary>
    public float shakeSpeed = 1.6f;

    /// <summary>Time before the camera turns to the killer.</summary>
    public float rotateToMurdererDuration = 1.2f;

    /// <summary>Duration of the camera's turn to the killer.</summary>
    public float focusMurdererDuration = 0.9f;

    /// <summary>Duration of the close view of the killer.</summary>
    public float closeupDuration = 1.5f;
    public EaseType focusMurdererEaseType = EaseType.CubicInOut;

    /// <summary>Point that the camera looks at, relative to the killer's feet.</summary>
    public Vector3 focusMurdererPointRelativePosition = new(0, 1.4f, 0);

    /// <summary>Position of the camera for the close view, relative to the killer's feet.</summary>
    public Vector3 closeupLensRelativePosition = new(0.8f, 1.7f, 2.4f);

    /// <summary>Position of the camera for the view from above, relative to the killer's feet.</summary>
    public Vector3 birdViewLensRelativePosition = new(2, 9, 5);

    /// <summary>Layers that stop the camera.</summary>
    public string[] collisionLayers = ["Default", "Grounds", "Bridges", "SmallBuildings"];
}
