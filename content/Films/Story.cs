namespace Films;

/// <summary>A film of a mission, with the neighbours who appear in it.</summary>
sealed record Story(Film Film, params Extra[] Extras)
{
    /// <summary>Radius in metres around the film in which pedestrians are hidden; 0 to leave them.</summary>
    internal float Room { get; init; }

    /// <summary>Place where a taxi stops, relative to the film; null for none.</summary>
    internal Vector3? Taxi { get; init; }

    internal object Template(string folder) => new
    {
        name = Film.Name,
        components = Components(folder).ToArray(),
        children = new object[]
        {
            new { name = "Cameras", children = Film.Cameras() },
            new { name = "Extras", children = Extras.Select(extra => Actor(folder, extra)).ToArray() },
        },
    };

    internal string PathOf(string folder, Extra extra) => $"{folder}/{Film.Name}{extra.Name}.asset";

    IEnumerable<object> Components(string folder)
    {
        var cameras = Film.CameraNames();
        yield return new Dictionary<string, object>
            { ["$type"] = "TimelinePlayer", ["Asset"] = $"{folder}/{Film.Name}.asset", ["Actors"] = cameras, ["References"] = cameras };
        if (Room > 0)
            yield return new Dictionary<string, object> { ["$type"] = "FilmStreets", ["Room"] = Room };
        if (Taxi is { } stop)
            yield return new Dictionary<string, object> { ["$type"] = "FilmTaxi", ["Stop"] = Film.Numbers(stop) };
    }

    object Actor(string folder, Extra extra) => new
    {
        name = extra.Name,
        components = new object[]
        {
            new Dictionary<string, object> { ["$type"] = "TimelinePlayer" },
            new Dictionary<string, object>
            {
                ["$type"] = "CreateAvatar", ["Gender"] = extra.IsWoman ? "Female" : "Male", ["IsRandomAppearance"] = false,
                ["NpcId"] = extra.Number,
                ["Asset"] = PathOf(folder, extra), ["WaitsForFilm"] = true, ["Says"] = extra.Says,
            },
        },
    };
}
