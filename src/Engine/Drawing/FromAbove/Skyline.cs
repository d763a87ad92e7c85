namespace Engine.Drawing;

/// Gives the picture a map from above for as long as it is there. Of a large city the map shows what lies around the
/// camera, and is made anew on a worker before that comes near its edge.
public sealed class Skyline : Behaviour
{
    /// Metres along each side of the map, and how far the camera may go from its middle.
    const int WindowSize = 1024, Leeway = 160;

    MapFromAbove? map;
    Task<MapFromAbove>? next;

    public SkylineData? Data { get; set; }

    Vector3 Eye => Camera.Main?.Transform.Position ?? Vector3.Zero;

    protected override void OnEnable() =>
        Graphics.FromAbove = map ??= Data is not { } data ? null
            : data.Size <= WindowSize ? data.MakeMap(data.Corner, data.Size, 0) : data.MakeMap(CornerAround(Eye), WindowSize, 0);

    protected override void OnDisable()
    {
        if (Graphics.FromAbove == map)
            Graphics.FromAbove = null;
    }

    protected override void Update()
    {
        if (map == null || Data!.Size <= WindowSize)
            return;
        if (next is { IsCompleted: true })
        {
            Graphics.FromAbove = map = next.Result;
            next = null;
        }
        var away = Vector2.Abs(new Vector2(Eye.X, Eye.Z) - map.Corner - new Vector2(WindowSize / 2));
        if (next == null && MathF.Max(away.X, away.Y) > Leeway)
            StartNext(CornerAround(Eye), Graphics.Daylight.SunDirection);
    }

    void StartNext(Vector2 corner, Vector3 sun) => next = Task.Run(() => Data!.MakeMap(corner, WindowSize, workers: 1, sun));

    static Vector2 CornerAround(Vector3 eye) => new(MathF.Round(eye.X) - WindowSize / 2, MathF.Round(eye.Z) - WindowSize / 2);
}
