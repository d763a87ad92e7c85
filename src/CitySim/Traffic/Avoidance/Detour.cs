namespace CitySim.Traffic.Avoidance;

/// <summary>
/// A way round an obstacle on the path. <c>Side</c> is the distance in metres to the right of the path. The car leaves the path at Start,
/// is fully aside at Full and returns after End, all in metres along the path.
/// </summary>
public readonly record struct Detour(float Side, float Start, float Full, float End)
{
    /// <summary>Length in metres of the return to the path.</summary>
    internal const float Back = 6;

    public bool IsOn => Side != 0;

    internal Detour MovedBy(float way) => IsOn ? new Detour(Side, Start + way, Full + way, End + way) : default;

    internal float At(float progress) =>
        IsOn ? Side * Share((progress - Start) / (Full - Start)) * Share((End + Back - progress) / Back) : 0;

    static float Share(float done) => Math.Clamp(done, 0, 1) is var share ? share * share * (3 - 2 * share) : 0;
}
