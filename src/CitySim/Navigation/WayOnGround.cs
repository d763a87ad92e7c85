using Core.Ways;

namespace CitySim.Navigation;

/// <summary>A person's way on the navigation mesh. The search runs in the background while the person walks on.</summary>
public struct WayOnGround
{
    /// <summary>Distance in metres from a corner within which the person turns to the next one.</summary>
    const float Reached = 0.5f;

    Way? way;
    Task<Way>? search;
    int corner;

    /// <summary>The next corner, or null if there is no way or only its end is left.</summary>
    public readonly Vector3? Corner => corner < Corners.Length - 1 ? Corners[corner] : null;

    /// <summary>The last place of the way, which may be far from the goal; null if there is no way.</summary>
    public readonly Vector3? End => Corners.IsEmpty ? null : Corners[^1];

    public readonly bool IsSearching => search != null;

    readonly ReadOnlySpan<Vector3> Corners => way?.Corners;

    public void Find(WayMap ways, Vector3 from, Vector3 to) => search ??= ways.Find(from, to);

    /// <summary>Updates the progress on the way. Returns true if the next corner has changed.</summary>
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
