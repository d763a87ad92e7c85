namespace Engine.Physics;

/// How a tyre holds, over how much it slips: best at the extremum, then less and less until the asymptote.
public struct FrictionCurve(float extremumSlip, float extremumValue, float asymptoteSlip, float asymptoteValue, float stiffness = 1)
{
    public float ExtremumSlip = extremumSlip;
    public float ExtremumValue = extremumValue;
    public float AsymptoteSlip = asymptoteSlip;
    public float AsymptoteValue = asymptoteValue;

    /// Multiplies both values.
    public float Stiffness = stiffness;

    /// What it can hold of the load that lies on it. Below the extremum it can hold as much as there.
    public readonly float GripAt(float slip)
    {
        var past = (MathF.Abs(slip) - ExtremumSlip) / Math.Max(AsymptoteSlip - ExtremumSlip, 1e-3f);
        return Stiffness * float.Lerp(ExtremumValue, AsymptoteValue, Math.Clamp(past, 0, 1));
    }
}
