namespace Engine.Drawing;

/// <summary>
/// Sets Graphics.FromAbove while it is enabled. A background thread makes the map. In a large city the map covers the surroundings of the
/// camera and is replaced before the camera reaches its edge.
/// </summary>
public sealed class Skyline : Behaviour
{
    /// <summary>Metres along each side of the map in a large city.</summary>
    const int WindowSize = 1024;

    /// <summary>Distance in metres of the camera from the map's middle beyond which a new map is begun.</summary>
    const int Leeway = 160;

    /// <summary>The last enabled skyline. A player who returns to the same place gets its map again.</summary>
    static Skyline? last;

    /// <summary>Positions of the lamps that are switched off.</summary>
    List<Vector2> dark = [];

    /// <summary>Lamps that were switched while the next map was being made.</summary>
    readonly List<(Vector2 Place, bool IsLit)> switched = [];

    MapFromAbove? map;
    Task<MapFromAbove>? next;

    /// <summary>Whether the first map of the scene is still being made.</summary>
    public static bool IsAwaited { get; private set; }

    public SkylineData? Data { get; set; }

    /// <summary>Switches a street lamp on the map on or off.</summary>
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
        if (next is { IsCompleted: true } made)
        {
            // Reading the result throws if the map couldn't be made. The task is cleared first, so this happens only once, and the old map
            // stays in use.
            next = null;
            Graphics.FromAbove = map = made.Result;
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
