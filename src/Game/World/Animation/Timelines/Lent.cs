namespace Veyra.World.Animation;

/// <summary>
/// A property that several clips may override at the same time. The latest override applies; when all have ended, the original value
/// returns.
/// </summary>
sealed class Lent<TThing, TValue>(Func<TThing, TValue> get, Action<TThing, TValue> set) where TThing : class
{
    readonly Dictionary<TThing, List<(object By, TValue Value)>> claims = [];

    internal void Take(TThing thing, object by, TValue value)
    {
        if (!claims.TryGetValue(thing, out var list))
            claims[thing] = list = [(this, get(thing))];
        list.Add((by, value));
        set(thing, value);
    }

    internal void Return(TThing thing, object by)
    {
        if (!claims.TryGetValue(thing, out var list) || list.RemoveAll(claim => claim.By == by) == 0)
            return;
        if (list.Count == 1)
            claims.Remove(thing);
        if (thing is not EngineObject { IsDestroyed: true })
            set(thing, list[^1].Value);
    }
}
