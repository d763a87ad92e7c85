namespace CitySim.Traffic.Avoidance;

/// How far aside of its path a car drives, to the right above 0, to get round somebody who stands there: between which metres of the
/// path, and from where on it has moved over.
public readonly record struct Detour(float Side, float Start, float Full, float End)
{
    /// Metres on which it comes back.
    internal const float Back = 6;

    public bool IsOn => Side != 0;

    internal Detour MovedBy(float way) => IsOn ? new Detour(Side, Start + way, Full + way, End + way) : default;

    internal float At(float progress) =>
        IsOn ? Side * Share((progress - Start) / (Full - Start)) * Share((End + Back - progress) / Back) : 0;

    static float Share(float done) => Math.Clamp(done, 0, 1) is var share ? share * share * (3 - 2 * share) : 0;
}
