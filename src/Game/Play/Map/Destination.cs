namespace Veyra.Play.Map;

/// A place where the player wants to go or his mission sends him, and the way there from where he is. The event tells that
/// one of them changed.
sealed class Destination(Event changed)
{
    Task<WaysTo>? search;
    Vector3? start;
    bool wasOnFoot;

    internal bool IsSet { get; private set; }

    internal Vector3 Place { get; private set; }

    /// From the player to the place; empty until the way is found.
    internal List<Vector3> Points { get; } = [];

    internal void Set(Vector3 place)
    {
        Forget();
        Place = place;
        IsSet = true;
        EventManager.SendEvent(changed);
    }

    internal void Clear()
    {
        Forget();
        EventManager.SendEvent(changed);
    }

    internal void Forget()
    {
        Place = default;
        IsSet = false;
        search = null;
        start = null;
        Points.Clear();
    }

    /// Each time that he is so many metres farther, the way begins anew. Walkers also go through parks.
    internal void Follow(Vector3 player, StreetNet streets, float resolution, bool isOnFoot)
    {
        if (!IsSet)
            return;
        if (wasOnFoot != isOnFoot)
            (search, this.start, wasOnFoot) = (null, null, isOnFoot);
        search ??= Search(streets, Place, isOnFoot);
        if (!search.IsCompleted || this.start is { } start && Vector3.DistanceSquared(start, player) <= resolution * resolution)
            return;
        this.start = player;
        Points.Clear();
        search.Result.AddWay(player, Points);
        EventManager.SendEvent(changed);
    }

    /// <summary>In a method of its own: what it captures would otherwise be allocated in every frame.</summary>
    static Task<WaysTo> Search(StreetNet streets, Vector3 place, bool isOnFoot) => Task.Run(() => new WaysTo(streets, place, isOnFoot));
}
