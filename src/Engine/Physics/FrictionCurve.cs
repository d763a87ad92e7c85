namespace Engine.Physics;

/// <summary>Grip of a tyre depending on its slip. It is greatest at the extremum and falls until the asymptote.</summary>
public struct FrictionCurve(float extremumSlip, float extremumValue, float asymptoteSlip, float asymptoteValue, float stiffness = 1)
{
    public float ExtremumSlip = extremumSlip;
    public float ExtremumValue = extremumValue;
    public float AsymptoteSlip = asymptoteSlip;
    public float AsymptoteValue = asymptoteValue;

    /// <summary>Factor for the grip at the extremum and at the asymptote.</summary>
    public float Stiffness = stiffness;

    /// <summary>Returns the grip as a share of the load on the tyre. Below the extremum it is as great as there.</summary>
    public readonly float GripAt(float slip)
    {
        var past = (MathF.Abs(slip) - ExtremumSlip) / Math.Max(AsymptoteSlip - ExtremumSlip, 1e-3f);
        return Stiffness * float.Lerp(ExtremumValue, AsymptoteValue, Math.Clamp(past, 0, 1));
    }
}
