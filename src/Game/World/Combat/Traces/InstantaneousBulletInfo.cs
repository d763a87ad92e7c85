namespace Veyra.World.Combat;

/// <summary>Settings of shots that arrive at once, without a flight. A gun fires them if its <c>bulletType</c> says so.</summary>
public sealed class InstantaneousBulletInfo
{
    /// <summary>Distance in metres that the shot reaches, but never farther than the gun's range.</summary>
    public int maxDistance = 100;

    /// <summary>Path of an effect with a <see cref="Engine.Drawing.Line"/>, which is drawn from the muzzle to the hit.</summary>
    public string effectPath = "Effects/Tracer.prefab";

    /// <summary>Seconds for which the effect is visible.</summary>
    public float effectDuration = 0.1f;
}
