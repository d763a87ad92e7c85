using City.Vehicles;

namespace City.Store;

/// <summary>A part of the department store, with coordinates around its own middle.</summary>
abstract class StorePart
{
    protected const float Left = -StorePlan.Width / 2, Right = StorePlan.Width / 2, Front = -StorePlan.Depth / 2,
        Back = StorePlan.Depth / 2;

    readonly List<Solid> solids = [];

    protected Shaper S { get; } = new();

    internal IReadOnlyList<Solid> Solids => solids;

    protected void Block(Vector3 center, Vector3 size) => solids.Add(new Solid(center, size));

    /// <summary>Draws a box that is also a collider.</summary>
    protected void Wall(int color, Vector3 center, Vector3 size)
    {
        S.With(color).Box(center, size);
        Block(center, size);
    }

    /// <summary>Draws a lift with two doors in a bright frame, and the number of the floor.</summary>
    protected void DrawLift(string floor)
    {
        var place = StorePlan.Lift with { Y = 0, Z = Back };
        S.With(0x2B313C, SurfaceKind.Metal).Box(place + new Vector3(0, 1.35f, -0.1f), new Vector3(2.6f, 2.7f, 0.2f), 0.03f);
        foreach (var side in new[] { -1, 1 })
            S.With(0xAEB7C0, SurfaceKind.Metal).Box(place + new Vector3(side * 0.52f, 1.12f, -0.22f), new Vector3(1, 2.24f, 0.06f), 0.01f);
        S.With(Paints.Marigold, SurfaceKind.Lamp, glow: 200)
            .Letters(floor, place + new Vector3(0, 2.4f, -0.22f), Vector3.UnitX, Vector3.UnitY, 0.22f);
        S.With(0x58C98B, SurfaceKind.Lamp, glow: 200)
            .Box(place + new Vector3(1.55f, 1.15f, -0.06f), new Vector3(0.1f, 0.16f, 0.05f), 0.01f);
    }

    /// <summary>Makes the trigger before a lift, in which players can ride it.</summary>
    protected static Node MakeLift(string part)
    {
        var lift = StorePlan.Lift;
        return new Node("Lift").With("BoxCollider", ("Center", lift with { Y = 1, Z = lift.Z + 1.6f }), ("Size", new Vector3(3, 2, 3)),
            ("IsTrigger", true))
            .With("ElevatorTrigger", ("PlayerTarget", $"{part}/Lift/Player"), ("CameraTarget", $"{part}/Lift/Camera"))
            .Hold(new Node("Player", lift with { Y = 0, Z = lift.Z + 4 }),
                new Node("Camera", lift + new Vector3(-2.1f, 1.9f, -2.4f), new Vector3(10, 26, 0)));
    }

    protected static Node Light(Vector3 place, float range, float strength = 0.8f, string color = "#FFDFA8") =>
        new Node("Lamp", place).With("Lamp", ("Range", range), ("Strength", strength), ("Color", color));
}
