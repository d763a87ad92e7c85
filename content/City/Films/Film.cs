namespace City.Films;

/// <summary>A film of a few seconds: the steps of the player's figure, and the shots of the cameras.</summary>
public sealed record Film(string Name, float Length, Film.Step[] Steps, Film.Shot[] Shots, params object[] More)
{
    /// <summary>A movement that starts at this second of the film, at a place and in a direction in degrees.</summary>
    public sealed record Step(float Start, float Length, string Clip, Vector3 Place, float Turn, float From = 0);

    /// <summary>A shot in which the camera moves from one place to another while it looks at the target.</summary>
    public sealed record Shot(float Start, float Length, Vector3 From, Vector3 To, Vector3 Target, float Lens, Vector3? LastTarget = null);

    public object Describe() =>
        Timeline([Walk("Man", "Man", Steps), Walk("Woman", "Woman", Steps), Shoot(), .. Shots.Select(Move), .. More]);

    /// <summary>Returns the timeline of another actor in the film, with an animation track of its own.</summary>
    public static object Describe(bool isWoman, Step[] steps) => Timeline([Walk("Animation", isWoman ? "Woman" : "Man", steps)]);

    public object[] Cameras() =>
        [.. Shots.Select((shot, index) => Camera(CameraName(index), shot.From, shot.Target, shot.Lens, isActive: false))];

    /// <summary>Returns the paths of the cameras by the names under which the tracks refer to them.</summary>
    public Dictionary<string, string> CameraNames() => Enumerable.Range(0, Shots.Length)
        .ToDictionary(CameraName, index => $"Cameras/{CameraName(index)}");

    public static object Camera(string name, Vector3 eye, Vector3 target, float lens, bool isActive = true) => new
    {
        name, active = isActive, position = Numbers(eye), angles = Facing(eye, target),
        components = new[] { new Dictionary<string, object> { ["$type"] = "VirtualCamera", ["FieldOfView"] = lens } },
    };

    public static object Track(string type, string name, params object[] clips) =>
        new Dictionary<string, object> { ["$type"] = type, ["Name"] = name, ["Clips"] = clips };

    public static object Clip(float start, float length, Dictionary<string, object> asset) =>
        new { Start = start, Length = length, Asset = asset };

    public static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    static Dictionary<string, object> Timeline(object[] tracks) => new() { ["$type"] = "TimelineAsset", ["Tracks"] = tracks };

    string CameraName(int index) => $"{Name}{index}";

    static object Walk(string track, string body, Step[] steps) =>
        Track("AnimationTrack", track, [.. steps.Select(step => Clip(step.Start, step.Length, new()
        {
            ["$type"] = "AnimationAsset", ["Clip"] = $"People/{body}/{step.Clip}.clip", ["From"] = step.From, ["Carries"] = true,
            ["Place"] = Numbers(step.Place), ["Turn"] = step.Turn,
        }))]);

    object Shoot() => Track("CameraTrack", "Camera", [.. Shots.Select((shot, index) =>
        Clip(shot.Start, shot.Length, new() { ["$type"] = "CameraShotAsset", ["camera"] = CameraName(index) }))]);

    object Move(Shot shot, int index) => Track("TransformControlTrack", CameraName(index), Clip(shot.Start, shot.Length, new()
    {
        ["$type"] = "TransformAsset", ["from"] = Numbers(shot.From), ["to"] = Numbers(shot.To),
        ["fromAngles"] = Facing(shot.From, shot.Target), ["toAngles"] = Facing(shot.To, shot.LastTarget ?? shot.Target),
    }));

    static float[] Facing(Vector3 eye, Vector3 target)
    {
        var way = Vector3.Normalize(target - eye);
        return [-MathF.Asin(way.Y) * Angles.ToDegrees, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees, 0];
    }
}
