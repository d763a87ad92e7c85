using Core.Ways;

namespace CitySim.Navigation;

/// The way of somebody who goes by the ground and not from place to place. It is looked for while he goes on.
public struct WayOnGround
{
    /// Metres from a corner at which one turns to the next.
    const float Reached = 0.5f;

    Way? way;
    Task<Way>? search;
    int corner;

    /// Where he goes now; none without a way, and when only its end is left.
    public readonly Vector3? Corner => corner < Corners.Length - 1 ? Corners[corner] : null;

    public readonly bool IsSearching => search != null;

    readonly ReadOnlySpan<Vector3> Corners => way?.Corners;

    public void Find(WayMap ways, Vector3 from, Vector3 to) => search ??= ways.Find(from, to);

    /// True when he has to turn to another place from here on.
    public bool Follow(Vector3 place)
    {
        var turns = search is { IsCompleted: true };
        if (turns)
            (way, corner, search) = (search!.IsCompletedSuccessfully ? search.Result : null, 1, null);
        while (Corner is { } next && Vector3.DistanceSquared(next with { Y = place.Y }, place) < Reached * Reached)
        {
            corner++;
            turns = true;
        }
        return turns;
    }

    public void Forget() => way = null;
}
