using System.Text.Json;

namespace Films;

/// <summary>
/// Makes the short films of missions, each a template with its cameras. The player's figure moves along the steps, relative to the place
/// where the film begins; +z is the direction in which the player looked. The table CutScene refers to the films.
/// </summary>
public sealed class MissionFilms : IRecipe
{
    const string Folder = "Prefab/Films";

    static readonly Story[] all =
    [
        // The player walks to a door and hands something over.
        new(new("Delivery", 3.4f,
            [new(0, 1, "Walk", new(0, 0, -2.3f), 0), new(1, .54f, "WalkStopRight", new(0, 0, -.9f), 0),
                new(1.54f, .9f, "Give", new(0, 0, -.52f), 0),
                new(2.44f, .96f, "Idle", new(0, 0, -.52f), 0)],
            [new(0, 3.4f, new(2.3f, 1.5f, -3.3f), new(1.7f, 1.55f, -2.5f), new(0, 1.1f, -.9f), 42)])),
        // The player looks up and sets out.
        new(new("SetOut", 3.2f,
            [new(0, 1.2f, "Idle", default, 0), new(1.2f, 2, "Walk", default, 0)],
            [new(0, 3.2f, new(1.3f, .55f, 3.4f), new(.9f, 1.25f, 4.2f), new(0, 1.2f, 0), 38, new(0, 1.3f, 1.6f))])),
        // The player enters the dark department store, and the camera shows what is ahead.
        new(new("BreakIn", 4.2f,
            [new(0, 1, "Walk", new(0, 0, -1.78f), 0), new(1, .54f, "WalkStopRight", new(0, 0, -.38f), 0),
                new(1.54f, 2.66f, "Idle", default, 0)],
            [new(0, 2.1f, new(1.5f, 1.15f, 2.3f), new(1.1f, 1.3f, 2.9f), new(0, 1.25f, -.8f), 40, new(0, 1.35f, 0)),
                new(2.1f, 2.1f, new(-.5f, 2, -1.6f), new(.3f, 2.5f, 1), new(0, 1, 9), 58)])),
        // The player runs from the ring to the helicopter, which flies away.
        new(new("FlyOut", 5.6f,
            [new(0, 1, "Run", new(.4f, 0, 0), -80), new(1, 4.6f, "Idle", new(0, -6, 0), 0)],
            [new(0, 1, new(2.6f, 1.4f, -3.2f), new(1.8f, 1.3f, -3.6f), new(-1.6f, 1, 0), 44),
                new(1, 4.6f, new(-9, 5, -8), new(-16, 34, -26), new(-5.4f, 1, 1), 52)])),
        Keys(), Bag(), Thief(), Buoys(), Everybody(),
    ];

    public void Make(IOutput output)
    {
        foreach (var story in all)
        {
            Add($"{Folder}/{story.Film.Name}.asset", story.Film.Describe(), "data");
            foreach (var extra in story.Extras)
                Add(story.PathOf(Folder, extra), Film.Describe(extra.IsWoman, extra.Steps), "data");
            Add($"{Folder}/{story.Film.Name}.prefab", story.Template(Folder), "template");
        }

        void Add(string address, object content, string kind) => output.AddText(address, JsonSerializer.Serialize(content), kind);
    }

    /// <summary>The owner of a car hands over its keys, with a warning.</summary>
    static Story Keys()
    {
        var (owner, player) = (new Vector3(-1, 0, -.3f), new Vector3(0, 0, -.3f));
        return new(new("Keys", 5.2f,
            [new(0, .7f, "Listen", player, 270), new(.7f, 1.3f, "Receive", player, 270), new(2, 3.2f, "Idle", player, 270)],
            [new(0, 2.4f, new(1.9f, 1.55f, .7f), new(1.6f, 1.5f, .5f), new(-.6f, 1.25f, -.3f), 38),
                new(2.4f, 2.8f, new(-.2f, 1.5f, 2.1f), new(-.3f, 1.5f, 1.7f), new(-.75f, 1.35f, -.3f), 34)]),
            new Extra("Viktor", new(0, .7f, "Idle", owner, 90), new(.7f, .9f, "Give", owner, 90), new(1.6f, .9f, "Idle", owner, 90),
                new(2.5f, 2, "Scold", owner, 90), new(4.5f, .7f, "Idle", owner, 90))) { Room = 14 };
    }

    /// <summary>A woman runs out of the hospital in a hurry and has called a taxi.</summary>
    static Story Bag()
    {
        var there = new Vector3(.95f, 0, -.3f);
        return new(new("Bag", 7.4f,
            [new(0, 1.6f, "LookRound", default, 30), new(1.6f, 3, "Listen", default, 90), new(4.6f, 2.8f, "Idle", default, 0)],
            [new(0, 2, new(-2.6f, 1.5f, .7f), new(-2.1f, 1.5f, .6f), new(1.2f, 1.2f, -.3f), 44),
                new(2, 2.6f, new(-.5f, 1.6f, 1.1f), new(-.3f, 1.6f, .9f), new(.9f, 1.35f, -.3f), 36),
                new(4.6f, 2.8f, new(-1.7f, 1.8f, -2.6f), new(-1.2f, 1.7f, -2.2f), new(.4f, .9f, 5), 48)]),
            new Extra("Edda", new(0, 1.3f, "Jog", there + new Vector3(3.6f, 0, 0), 270), new(1.3f, .6f, "Idle", there, 270),
                new(1.9f, 1.8f, "CallHelp", there, 270),
                new(3.7f, .9f, "Idle", there, 270), new(4.6f, 2.8f, "Idle", there, 330))) { Room = 14, Taxi = new(0, 0, 8) };
    }

    /// <summary>A bag was stolen, and the thief runs away.</summary>
    static Story Thief()
    {
        var owner = new Vector3(.95f, 0, 0);
        return new(new("Thief", 5,
            [new(0, 2.6f, "Listen", default, 90), new(2.6f, 2.4f, "Idle", default, 270)],
            [new(0, 2.6f, new(-1.6f, 1.65f, 1.25f), new(-1.3f, 1.6f, 1.15f), new(.6f, 1.3f, 0), 46),
                new(2.6f, 2.4f, new(2.6f, 1.7f, .9f), new(2.2f, 1.7f, .8f), new(-3, 1.1f, .2f), 40)]),
            new Extra("Amara", new(0, 2.2f, "LookRound", owner, 300), new(2.2f, 1.8f, "CallHelp", owner, 270),
                new(4, 1, "Idle", owner, 270)),
            new Extra("Uma", new Film.Step(0, 5, "Walk", new(-2.2f, 0, .45f), 270))) { Room = 14 };
    }

    /// <summary>The player looks out at six lamps on the sea before sunset.</summary>
    static Story Buoys() => new(new("Buoys", 4.8f,
        [new(0, 2.6f, "LookRound", default, 0), new(2.6f, 2.2f, "Idle", default, 20)],
        [new(0, 2.6f, new(-1.5f, 1.9f, -3.4f), new(-1, 1.9f, -2.8f), new(3, .6f, 12), 46),
            new(2.6f, 2.2f, new(.9f, 1.4f, 2.2f), new(.7f, 1.5f, 1.9f), new(0, 1.4f, 0), 36)]))
        { Room = 10 };

    /// <summary>All people whom the player has met stand by the water.</summary>
    static Story Everybody()
    {
        (string Name, float Side, float Ahead, float Turn, string Clip, float Length)[] row =
        [
            ("Leon", -.75f, 2, 40, "PoseClap", 3), ("Kira", .8f, 1.95f, -35, "Laugh", 3), ("Viktor", -1.6f, 1.6f, 35, "PosePraise", 3),
            ("Uma", 1.65f, 1.5f, -40, "PoseCheer", 3), ("Farid", -2.4f, 2.1f, 55, "PoseWave", 3), ("Amara", 2.5f, 2, -55, "PoseClap", 3),
        ];
        return new(new("Everybody", 7.5f,
            [new(0, 3, "Idle", new(0, 0, 1.3f), 0), new(3, 2, "PoseWave", new(0, 0, 1.3f), 0), new(5, 2.5f, "Laugh", new(0, 0, 1.3f), 0)],
            [new(0, 3, new(-3.2f, 1.5f, 4.6f), new(-1.2f, 1.5f, 4.8f), new(-.8f, 1.3f, 1.7f), 40, new(.3f, 1.3f, 1.7f)),
                new(3, 4.5f, new(0, 1.6f, 5.6f), new(0, 3, 10), new(0, 1.25f, 1.6f), 44, new(0, 2.2f, 0))]),
            [.. row.Select(static one => new Extra(one.Name, new(0, 1.4f, "Idle", new(one.Side, 0, one.Ahead), one.Turn),
                new(1.4f, one.Length, one.Clip, new(one.Side, 0, one.Ahead), one.Turn * .6f),
                new(1.4f + one.Length, 6.1f - one.Length, "Laugh", new(one.Side, 0, one.Ahead), one.Turn * .4f)))]) { Room = 25 };
    }
}
