namespace Veyra.Play.Map;

/// <summary>A destination of the player or his mission, with the way to it. The given event is sent whenever either changes.</summary>
sealed class Destination(Event changed)
{
    Task<WaysTo>? search;
    Vector3? start;
    bool wasOnFoot;

    internal bool IsSet { get; private set; }

    internal Vector3 Place { get; private set; }

    /// <summary>Points of the way from the player to the destination; empty until it is found.</summary>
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

    /// <summary>
    /// Updates the way when the player has moved by <paramref name="resolution"/> metres. On foot it can lead through parks.
    /// </summary>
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

    /// <summary>Searches the ways. A method of its own, because its closure would otherwise be allocated in every frame.</summary>
    static Task<WaysTo> Search(StreetNet streets, Vector3 place, bool isOnFoot) => Task.Run(() => new WaysTo(streets, place, isOnFoot));
}
