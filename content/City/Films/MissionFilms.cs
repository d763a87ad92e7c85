using System.Text.Json;
using City.Airport;

namespace City.Films;

/// Short films of missions, each a template with its cameras. The player's figure plays in them: it walks where the steps say, from the place at
/// which the film begins, and +z is where he looked.
public sealed class MissionFilms : IRecipe
{
    const string Folder = "Prefab/Films";

    static readonly Film[] all =
    [
        // To a door, and what he has brought changes hands.
        new("Delivery", 3.4f,
            [new(0, 1, "Walk", new(0, 0, -2.3f), 0), new(1, .54f, "WalkStopRight", new(0, 0, -.9f), 0), new(1.54f, .9f, "Give", new(0, 0, -.52f), 0),
                new(2.44f, .96f, "Idle", new(0, 0, -.52f), 0)],
            [new(0, 3.4f, new(2.3f, 1.5f, -3.3f), new(1.7f, 1.55f, -2.5f), new(0, 1.1f, -.9f), 42)]),
        // He looks up, and sets out.
        new("SetOut", 3.2f,
            [new(0, 1.2f, "Idle", default, 0), new(1.2f, 2, "Walk", default, 0)],
            [new(0, 3.2f, new(1.3f, .55f, 3.4f), new(.9f, 1.25f, 4.2f), new(0, 1.2f, 0), 38, new(0, 1.3f, 1.6f))]),
    ];

    public void Make(IOutput output)
    {
        foreach (var film in all)
        {
            output.AddText($"{Folder}/{film.Name}.asset", JsonSerializer.Serialize(film.Describe()), "data");
            output.AddText($"{Folder}/{film.Name}.prefab", JsonSerializer.Serialize(film.Alone(Folder)), "template");
        }
    }
}
