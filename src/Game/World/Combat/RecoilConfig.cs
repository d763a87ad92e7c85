using Engine.Assets;

namespace Veyra.World.Combat;

/// <summary>Recoil of a gun. A burst always climbs in the same way, so that players can learn to compensate it.</summary>
public sealed class RecoilConfig : DataAsset
{
    /// <summary>Upward angle of a shot in degrees.</summary>
    public float factorPitch = 1;

    /// <summary>Sideways angle of a shot in degrees.</summary>
    public float factorYaw = 0.3f;

    /// <summary>Factors for the angles over the magazine, from the first round at 0 to the last at 1.</summary>
    public Curve basePitch = new([new(0, 1), new(0.2f, 1.15f), new(1, 0.7f)], isSmooth: true);
    public Curve baseYaw = new([new(0, 0.2f), new(0.15f, 0.8f), new(0.4f, -0.9f), new(0.7f, 0.9f), new(1, -0.6f)], isSmooth: true);

    /// <summary>Random share of the recoil.</summary>
    public float random = 0.25f;

    /// <summary>Seconds without a shot that end a burst.</summary>
    public float fireResetDelayTime = 0.4f;

    /// <summary>Seconds in which a shot moves the view.</summary>
    public float recoilDelayTime = 0.05f;

    /// <summary>Seconds in which the view returns after a shot.</summary>
    public float recoilResetTime = 0.25f;

    /// <summary>Shakes the camera with each shot.</summary>
    public CameraShakerConfig shakeConfig = new()
    {
        shakeTime = 0.14f, enableRotationShake = true, rotationShakeData = new ShakeData { magnitude = 0.3f, speed = 16 },
    };
}
