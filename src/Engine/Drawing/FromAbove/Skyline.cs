namespace Engine.Drawing;

/// Gives the picture a map from above for as long as it is there, from when a worker has made it. Of a large city the map
/// shows what lies around the camera, and is made anew before that comes near its edge.
public sealed class Skyline : Behaviour
{
    /// Metres along each side of the map, and how far the camera may go from its middle.
    const int WindowSize = 1024, Leeway = 160;

    /// The one that was there last. Whoever is soon back where it was finds its map again.
    static Skyline? last;

    /// Those lamps of the data that are out now.
    List<Vector2> dark = [];

    /// What was switched since the next map was begun.
    readonly List<(Vector2 Place, bool IsLit)> switched = [];

    MapFromAbove? map;
    Task<MapFromAbove>? next;

    /// One is being made that the picture still lacks.
    public static bool IsAwaited { get; private set; }

    public SkylineData? Data { get; set; }

    /// One of the lamps whose light lies on the ground goes out or on again.
    public static void SwitchLamp(Vector2 place, bool isLit)
    {
        if (last is not { } skyline)
            return;
        if (isLit)
            skyline.dark.Remove(place);
        else
            skyline.dark.Add(place);
        if (skyline.next != null)
            skyline.switched.Add((place, isLit));
        skyline.map?.SwitchLamp(place, isLit);
    }

    Vector3 Eye => Camera.Main?.Transform.Position ?? Vector3.Zero;

    bool IsLarge => Data!.Size > WindowSize;

    protected override void OnEnable()
    {
        if (map == null && last is { map: not null } && last.Data == Data)
            (map, dark) = (last.map, last.dark);
        last = this;
        if (map != null)
            Graphics.FromAbove = map;
        else if (Data != null)
        {
            IsAwaited = true;
            Make(IsLarge ? CornerAround(Eye) : Data.Corner, IsLarge ? WindowSize : Data.Size, workers: 0);
        }
    }

    protected override void OnDisable()
    {
        IsAwaited = false;
        if (Graphics.FromAbove == map)
            Graphics.FromAbove = null;
    }

    protected override void Update()
    {
        if (next is { IsCompleted: true })
        {
            Graphics.FromAbove = map = next.Result;
            next = null;
            foreach (var (place, isLit) in switched)
                map.SwitchLamp(place, isLit);
            switched.Clear();
            IsAwaited = false;
        }
        if (map == null || next != null || !IsLarge)
            return;
        var away = Vector2.Abs(new Vector2(Eye.X, Eye.Z) - map.Corner - new Vector2(WindowSize / 2));
        if (MathF.Max(away.X, away.Y) > Leeway)
            Make(CornerAround(Eye), WindowSize, workers: 1);
    }

    void Make(Vector2 corner, int size, int workers)
    {
        var sun = Graphics.Daylight.SunDirection;
        Vector2[] without = [.. dark];
        next = Task.Run(() => Data!.MakeMap(corner, size, workers, sun, without));
    }

    static Vector2 CornerAround(Vector3 eye) => new(MathF.Round(eye.X) - WindowSize / 2, MathF.Round(eye.Z) - WindowSize / 2);
}
