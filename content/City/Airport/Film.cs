/*
 * Turns a short scene, given as steps and camera shots, into the data of a timeline and the nodes
 * that play it. Describe returns the timeline: both bodies get the same steps, one track chooses
 * the camera, and each shot has a track that moves its camera. Cameras and Player return nodes for
 * the airport, Alone a template that holds its own cameras. CameraName joins these parts by the
 * film's name and the index of the shot, so reordering Shots renames the cameras everywhere at
 * once.
 */
namespace City.Airport;

/// A few seconds of the story: who walks where, and what the cameras see of it.
sealed record Film(string Name, float Length, Film.Step[] Steps, Film.Shot[] Shots, params object[] More)
{
    /// From this second on a movement, which carries him from this place in the direction of so many degrees.
    internal sealed record Step(float Start, float Length, string Clip, Vector3 Place, float Turn, float From = 0);

    /// The camera moves from one place to the other while it looks at the target.
    internal sealed record Shot(float Start, float Length, Vector3 From, Vector3 To, Vector3 Target, float Lens,
        Vector3? LastTarget = null);

    /// <summary>
    /// A collection expression has no type of its own, so it needs the cast before it can be stored
    /// as an object. A film without steps still gets the tracks Man and Woman, with no clips in
    /// them.
    /// </summary>
    internal object Describe() => new Dictionary<string, object>
    {
        ["$type"] = "TimelineAsset",
        ["Tracks"] = (object[])[Walk("Man"), Walk("Woman"), Shoot(), .. Shots.Select(Move), .. More],
    };

    internal IEnumerable<object> Cameras() => Shots.Select((shot, index) =>
        AirportRecipe.Camera(CameraName(index), shot.From, shot.Target, shot.Lens, isActive: false));

    internal object Player()
    {
        var actors = new Dictionary<string, string>
            { ["Man"] = "Player/StandIn/Man", ["Woman"] = "Player/StandIn/Woman", ["Red"] = "Red", ["Green"] = "Green",
                ["Plane"] = "Plane" };
        for (var i = 0; i < Shots.Length; i++)
            actors[CameraName(i)] = $"Cameras/{CameraName(i)}";
        return new
        {
            name = Name,
            components = new[]
            {
                new Dictionary<string, object>
                {
                    ["$type"] = "TimelinePlayer", ["Asset"] = $"{AirportRecipe.Folder}/{Name}.asset", ["Actors"] = actors,
                    ["References"] = Enumerable.Range(0, Shots.Length).ToDictionary(CameraName, index => $"Cameras/{CameraName(index)}"),
                },
                new Dictionary<string, object>
                    { ["$type"] = "RoleReplaceTrackBindings", ["sourceList"] = new[] { "Player/StandIn/Man", "Player/StandIn/Woman" } },
            },
        };
    }

    /// A template of its own, in which only the player plays.
    internal object Alone(string folder) => new
    {
        name = Name,
        components = new[]
        {
            new Dictionary<string, object>
            {
                ["$type"] = "TimelinePlayer", ["Asset"] = $"{folder}/{Name}.asset",
                ["Actors"] = Enumerable.Range(0, Shots.Length).ToDictionary(CameraName, index => $"Cameras/{CameraName(index)}"),
                ["References"] = Enumerable.Range(0, Shots.Length).ToDictionary(CameraName, index => $"Cameras/{CameraName(index)}"),
            },
        },
        children = new[] { new { name = "Cameras", children = Cameras().ToArray() } },
    };

    internal static object Track(string type, string name, params object[] clips) =>
        new Dictionary<string, object> { ["$type"] = type, ["Name"] = name, ["Clips"] = clips };

    internal static object Clip(float start, float length, Dictionary<string, object> asset) =>
        new { Start = start, Length = length, Asset = asset };

    string CameraName(int index) => $"{Name}{index}";

    /// <summary>
    /// Vector3 keeps its coordinates in fields, which JsonSerializer leaves out by default, so
    /// places go through Numbers first.
    /// </summary>
    object Walk(string body) => Track("AnimationTrack", body, [.. Steps.Select(step => Clip(step.Start, step.Length, new()
    {
        ["$type"] = "AnimationAsset", ["Clip"] = $"People/{body}/{step.Clip}.clip", ["From"] = step.From, ["Carries"] = true,
        ["Place"] = AirportRecipe.Numbers(step.Place), ["Turn"] = step.Turn,
    }))]);

    object Shoot() => Track("CameraTrack", "Camera", [.. Shots.Select((shot, index) =>
        Clip(shot.Start, shot.Length, new() { ["$type"] = "CameraShotAsset", ["camera"] = CameraName(index) }))]);

    /// <summary>
    /// The clip covers the same seconds as the shot's clip in Shoot, so a camera moves while it is
    /// the chosen one. Without a LastTarget it faces Target at both ends.
    /// </summary>
    object Move(Shot shot, int index) => Track("TransformControlTrack", CameraName(index), Clip(shot.Start, shot.Length, new()
    {
        ["$type"] = "TransformAsset", ["from"] = AirportRecipe.Numbers(shot.From), ["to"] = AirportRecipe.Numbers(shot.To),
        ["fromAngles"] = Facing(shot.From, shot.Target), ["toAngles"] = Facing(shot.To, shot.LastTarget ?? shot.Target),
    }));

    static float[] Facing(Vector3 eye, Vector3 target)
    {
        // Pitch is positive when the eye looks down; yaw is 0 along +z and 90 along +x. From
        // (-.26, 1.5, 1.75) to (-.26, 1.4, 0) the pitch is about 3.3 and the yaw 180. Eye and
        // target must differ: a zero vector normalizes to NaN, which JsonSerializer refuses to
        // write by default.
        var way = Vector3.Normalize(target - eye);
        return [-MathF.Asin(way.Y) * Angles.ToDegrees, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees, 0];
    }
}
