using Engine;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.UI;

/// A place where the player wants to go or his mission sends him, and the way there from where he is. The event tells that
/// one of them changed.
sealed class Destination(string changed)
{
    Task<WaysTo>? _search;
    Vector3? _start;

    internal bool IsSet { get; private set; }

    internal Vector3 Place { get; private set; }

    /// From the player to the place; empty until the way is found.
    internal List<Vector3> Points { get; } = [];

    internal void Set(Vector3 place)
    {
        Forget();
        (Place, IsSet) = (place, true);
        EventManager.SendEvent(changed);
    }

    internal void Clear()
    {
        Forget();
        EventManager.SendEvent(changed);
    }

    internal void Forget()
    {
        (Place, IsSet, _search, _start) = (default, false, null, null);
        Points.Clear();
    }

    /// Each time that he is so many metres farther, the way begins anew.
    internal void Follow(Vector3 player, StreetNet streets, float resolution)
    {
        if (!IsSet)
            return;
        _search ??= Search(streets, Place);
        if (!_search.IsCompleted || _start is { } start && Vector3.DistanceSquared(start, player) <= resolution * resolution)
            return;
        _start = player;
        Points.Clear();
        _search.Result.AddWay(player, Points);
        EventManager.SendEvent(changed);
    }

    static Task<WaysTo> Search(StreetNet streets, Vector3 place) => Task.Run(() => new WaysTo(streets, place));
}
