using Engine.Assets;

namespace Veyra.World.Combat;

/// How a gun kicks. The same series climbs the same way each time, so one can learn to hold against it.
public sealed class RecoilConfig : DataAsset
{
    /// Degrees up and aside of a shot.
    public float factorPitch = 1, factorYaw = 0.3f;

    /// Over the rounds of a magazine: how much of that each shot kicks.
    public Curve basePitch = new([new(0, 1), new(0.2f, 1.15f), new(1, 0.7f)], isSmooth: true);
    public Curve baseYaw = new([new(0, 0.2f), new(0.15f, 0.8f), new(0.4f, -0.9f), new(0.7f, 0.9f), new(1, -0.6f)], isSmooth: true);

    /// The share that is left to chance.
    public float random = 0.25f;

    /// Seconds: a pause that ends a series, the way up, and the way back.
    public float fireResetDelayTime = 0.4f, recoilDelayTime = 0.05f, recoilResetTime = 0.25f;
}
