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
        // Into the dark department store, and a look at what waits there.
        new("BreakIn", 4.2f,
            [new(0, 1, "Walk", new(0, 0, -1.78f), 0), new(1, .54f, "WalkStopRight", new(0, 0, -.38f), 0), new(1.54f, 2.66f, "Idle", default, 0)],
            [new(0, 2.1f, new(1.5f, 1.15f, 2.3f), new(1.1f, 1.3f, 2.9f), new(0, 1.25f, -.8f), 40, new(0, 1.35f, 0)),
                new(2.1f, 2.1f, new(-.5f, 2, -1.6f), new(.3f, 2.5f, 1), new(0, 1, 9), 58)]),
        // From the ring to the helicopter, and up into the night.
        new("FlyOut", 5.6f,
            [new(0, 1, "Run", new(.4f, 0, 0), -80), new(1, 4.6f, "Idle", new(0, -6, 0), 0)],
            [new(0, 1, new(2.6f, 1.4f, -3.2f), new(1.8f, 1.3f, -3.6f), new(-1.6f, 1, 0), 44), new(1, 4.6f, new(-9, 5, -8), new(-16, 34, -26), new(-5.4f, 1, 1), 52)]),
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
