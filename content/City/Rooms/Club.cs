/*
 * Builds a dance club of two rooms in one coordinate frame, in which z falls from the front to the
 * back and a partition at Wall divides them. Stands and Furnish return what is placed there, such
 * as triggers, cameras, music and lights, while Draw makes the visible shapes and their blocks.
 * Both sides start from the same anchors, stage, podium, curtain and Bar, so moving an anchor
 * moves what is seen along with what happens there. Drawing goes through S, which keeps its colour
 * and placement from call to call, so a helper that changes the placement has to restore it.
 */
using City.Interaction;

namespace City.Rooms;

/// <summary>
/// The club: a round stage below a mirror ball, a bar along the wall, and behind a curtain a room in which a dancer performs for one guest.
/// </summary>
sealed class Club : ShopRoom
{
    /// <summary>
    /// Wall is the z of the partition between the rooms. StageRadius and StageHeight hold for the
    /// stage and the podium alike.
    /// </summary>
    const float Wall = -7.45f, StageRadius = 1.15f, StageHeight = 0.22f;

    /// <summary>Distance in metres from the bar's stool to the places on both sides, where guests stand.</summary>
    const float Apart = 0.9f;

    /// <summary>
    /// Stage and podium carry the height of their top, so whoever is placed there stands on the
    /// surface; DrawStage sets that height back to 0 to find the foot.
    /// </summary>
    static readonly Vector3 stage = new(-1.3f, StageHeight, -5.5f), curtain = new(1.75f, 0, Wall), podium = new(0, StageHeight, -10);

    /// <summary>Length of the club's music in seconds.</summary>
    const float Piece = 62.9508f;

    internal Club() : base(depth: 10.9f) { }

    protected override int[] ShopIds => [];

    protected override (string, object)[] Mood => [("Above", "#8A6A96"), ("Below", "#6A4C70"), ("Lamp", "#FFC6D8")];

    /// <summary>Middle of the bar along the left wall.</summary>
    Vector3 Bar => new(Left - 0.72f, 0, -4.1f);

    /// <summary>
    /// The offset of -0.62 from the bar is the one DrawBar uses for the stool, so change both
    /// together. The two dance places lie outside the floor trigger of Furnish, which ends at x =
    /// -0.8.
    /// </summary>
    protected override IEnumerable<(string Kind, Vector3 Place, float Turn)> Stands =>
    [
        ("Dancer", stage, 0), ("BarPlace", Bar + new Vector3(-0.62f, 0, -Apart), 90), ("BarPlace", Bar + new Vector3(-0.62f, 0, Apart), 90),
        ("DancePlace", new(0.1f, 0, -3.1f), 200), ("DancePlace", new(-0.5f, 0, -2), 160),
    ];

    /// <summary>
    /// The triggers refer to other entries by name: "Watch", "Guest", "Podium" and the three views
    /// must match the names given further down. The floor trigger reaches from z = -2.85 to -4.35,
    /// exactly the front edge of the stage. The curtain's trigger lies wholly in the front room and
    /// ends just before the partition. The guest's x of 0.3 is the middle of a cushion on the back
    /// sofa, -0.35 + 2.6 / 4.
    /// </summary>
    protected override IEnumerable<object> Furnish() =>
    [
        Put("Floor", new Vector3(-1.75f, 1, -3.6f), 0,
            Component("BoxCollider", ("Size", Numbers(new Vector3(1.9f, 2, 1.5f))), ("IsTrigger", true)),
            Component("DancingFloorTriggerArea", ("CameraTarget", "Watch"))),
        Put("Curtain", curtain + new Vector3(0, 1, 0.85f), 0,
            Component("BoxCollider", ("Size", Numbers(new Vector3(1.8f, 2, 1.5f))), ("IsTrigger", true)),
            Component("BallroomVipTrigger", ("Player", "Guest"), ("Dancer", "Podium"), ("CameraPos", new[] { "View1", "View2", "View3" }))),
        Put("Guest", new Vector3(0.3f, 0, Wall - 0.53f), 180), Put("Podium", podium, 0),
        Film(new Vector3(1.5f, 1.65f, -1.9f), new Vector3(-1.3f, 0.95f, -4.1f), "Watch"),
        Film(new Vector3(1.6f, 1.6f, -8.45f), podium + new Vector3(0, 0.95f, 0), "View1"),
        Film(new Vector3(0.9f, 1.8f, -11), new Vector3(0.15f, 0.85f, -8.4f), "View2"),
        Film(new Vector3(-1.3f, 1.7f, -8.1f), podium + new Vector3(0, 0.95f, 0), "View3"),
        Put("Music", new Vector3(-1.3f, 2.3f, Wall + 0.3f), 0, Component("EmitterSound", ("AudioEvents", new[] { "Club_Music" }),
            ("SyncAudioByServerTime", true), ("AudioDuration", Piece))),
        Spot(stage + new Vector3(-1.1f, 2, 1), "#FF5C9A"), Spot(stage + new Vector3(1.3f, 1.9f, 0.9f), "#5FB4FF"),
        Spot(new Vector3(1.8f, 1.9f, -4.2f), "#FFB224"), Spot(podium + new Vector3(-0.9f, 2, 0.6f), "#B07CFF"),
        Spot(podium + new Vector3(1.2f, 1.8f, 0.8f), "#FF8A5C"),
    ];

    /// <summary>
    /// Makes a coloured light; range and strength are the same for all, so the lights differ in
    /// place and colour alone.
    /// </summary>
    static object Spot(Vector3 place, string color) =>
        Put("Spot", place, 0, Component("Lamp", ("Range", 4.5f), ("Strength", 0.9f), ("Color", color)));

    protected override void AddMeshes(IOutput output) => StageTimelines.Add(output);

    protected override void Draw()
    {
        // The front floor starts at -Front and is Wall + Front long, so it ends at the partition,
        // where the back floor begins. The remainder of 7 picks the tile: column 2, row 3 gives 21
        // % 7 = 0 and a coloured one, column 1, row 2 gives 6 and falls to the dark chequers. Any
        // seven tiles in a row hold three coloured ones.
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, Wall + Front), new Vector3(Width, 0, 0), 8, 9, static (column, row) =>
            ((column * 3 + row * 5) % 7) switch { 0 => 0x8C4A78, 1 => 0x3F6F8C, 2 => 0xA5683F,
                _ => (row + column) % 2 == 0 ? 0x3A3346 : 0x463D54 });
        Surface(new Vector3(Right, Floor, Wall), new Vector3(0, 0, Back - Wall), new Vector3(Width, 0, 0), 5, 8, static (_, _) => 0x7A3448);
        DrawWalls(side: 0x5A4470, lower: 0x3A2C4A, back: 0x6B2F48, ceiling: 0x2E2838);
        DrawPartition();
        DrawStage(stage);
        DrawStage(podium);
        DrawBall(stage + new Vector3(0, 2.5f, 0.5f));
        DrawBar(Bar);
        DrawSofa(new Vector3(Right + 0.42f, 0, -2.35f), 90, 1.9f);
        DrawSofa(new Vector3(-0.35f, 0, Wall - 0.5f), 180, 2.6f);
        // The letters advance towards -x because Left has the larger x, so they read from left to
        // right for someone facing the partition from the front.
        S.With(0xFF8FB8, SurfaceKind.Lamp).Letters("MARIGOLD", new Vector3(-1.3f, 2.5f, Wall + 0.1f), -Vector3.UnitX, Vector3.UnitY, 0.3f);
        DrawPlant(new Vector3(Right + 0.34f, 0, Wall + 0.4f), 1.1f);
        DrawPlant(new Vector3(Left - 0.36f, 0, Back + 0.4f), 1.1f);
        DrawPlant(new Vector3(Right + 0.36f, 0, Back + 0.4f), 1.1f);
    }

    /// <summary>Draws the wall between the two rooms, with the curtain of the back room.</summary>
    void DrawPartition()
    {
        // Wall and block span the full width, behind the curtain too; no doorway is cut, and the
        // curtain merely hangs in front.
        S.With(0x5A4470).Box(new Vector3(0, Height / 2, Wall), new Vector3(Width, Height, 0.12f));
        Block(new Vector3(0, Height / 2, Wall), new Vector3(Width, Height, 0.14f));
        S.With(Paints.Marigold, SurfaceKind.Metal)
            .Tube(6, 0.02f, 0.02f, curtain + new Vector3(-0.75f, 2.3f, 0.14f), curtain + new Vector3(0.75f, 2.3f, 0.14f));
        // Twelve strips, 0.13 wide and 0.118 apart, overlap by 12 mm, so the wall doesn't show
        // between them. Odd strips stand 25 mm further forward and look like folds.
        for (var i = 0; i < 12; i++)
            S.With(i % 2 == 0 ? 0xB03A54 : 0x962C46).Box(curtain + new Vector3((i - 5.5f) * 0.118f, 1.15f, 0.13f + i % 2 * 0.025f),
                new Vector3(0.13f, 2.24f, 0.06f), Round(0.025f));
        S.With(Paints.Marigold, SurfaceKind.Lamp)
            .Letters("VIP", curtain + new Vector3(0, 2.52f, 0.1f), -Vector3.UnitX, Vector3.UnitY, 0.2f);
    }

    /// <summary>
    /// Draws a round platform in four turned shapes: the side, a glowing band 2 cm outside it, an
    /// outer ring and an inner disc. The block is a square of 1.7 radii, about 1.96 metres, so its
    /// sides lie within the circle while its corners reach past it.
    /// </summary>
    void DrawStage(Vector3 middle)
    {
        var foot = middle with { Y = 0 };
        S.With(0x2B2435).Lathe(foot, 40, (StageRadius, 0), (StageRadius, StageHeight));
        S.With(0xFFC98A, SurfaceKind.Lamp)
            .Lathe(foot, 40, (StageRadius + 0.02f, StageHeight - 0.06f), (StageRadius + 0.02f, StageHeight - 0.02f));
        S.With(0x6F5A86).Lathe(foot, 40, (StageRadius, StageHeight), (StageRadius * 0.6f, StageHeight));
        S.With(0x8C74A4).Lathe(foot, 40, (StageRadius * 0.6f, StageHeight), (0, StageHeight));
        Block(foot + new Vector3(0, StageHeight / 2, 0), new Vector3(StageRadius * 1.7f, StageHeight, StageRadius * 1.7f));
    }

    void DrawBall(Vector3 middle)
    {
        const float radius = 0.24f;
        S.With(0x2B2D33).Tube(4, 0.012f, 0.012f, middle, middle with { Y = Height });
        // Half a circle in ten steps of 18 degrees, from the bottom (0, -0.24) over the equator
        // (0.24, 0) to the top, which the lathe turns into a ball.
        var outline = Enumerable.Range(0, 11).Select(static i => MathF.SinCos(i * MathF.PI / 10))
            .Select(static round => (radius * round.Sin, -radius * round.Cos));
        S.With(0xDDE6F2, SurfaceKind.Metal).Lathe(middle, 20, [.. outline]);
        // The fixed seed gives the same sparks on each run. Every call takes the next number, so
        // adding or reordering calls changes all sparks that follow.
        var random = Seeds.For(17, 4);
        for (var i = 0; i < 46 && IsNear; i++)
        {
            // Scaling the random vector to length 1 puts the spark on the sphere; at 0.98 of the
            // radius the small cube is partly sunk and doesn't float.
            var way = Vector3.Normalize(new Vector3(random.Between(-1, 1), random.Between(-1, 1), random.Between(-1, 1)));
            S.With(random.Pick(0xFF8FB8, Paints.Marigold, 0x7FD4E6, 0xF4F0E4), SurfaceKind.Lamp)
                .Box(middle + way * (radius * 0.98f), new Vector3(0.035f));
        }
    }

    /// <summary>Draws a bar along the left wall: a counter with a stool before it and bottles behind it.</summary>
    void DrawBar(Vector3 middle)
    {
        const float length = 2.7f;
        S.With(0x3A2A44).Box(middle + new Vector3(0, 0.52f, 0), new Vector3(0.44f, 1.04f, length), Round(0.02f));
        S.With(0xC08D5E).Box(middle + new Vector3(-0.02f, 1.06f, 0), new Vector3(0.58f, 0.05f, length + 0.12f), Round(0.015f));
        S.With(0xFF8FB8, SurfaceKind.Lamp).Box(middle + new Vector3(-0.235f, 0.94f, 0), new Vector3(0.02f, 0.03f, length));
        Block(middle + new Vector3(0, 0.55f, 0), new Vector3(0.6f, 1.1f, length + 0.1f));
        // The guests' side of the bar is towards -x, away from the left wall, so the stool's
        // offset is negative.
        var stool = middle + new Vector3(-0.62f, 0, 0);
        S.With(0xC9CED2, SurfaceKind.Metal).Lathe(stool, 16, (0.2f, 0), (0.2f, 0.02f), (0.03f, 0.04f), (0.03f, 0.7f));
        S.With(0xB03A54).Lathe(stool, 18, (0.18f, 0.7f), (0.19f, 0.74f), (0.18f, 0.78f), (0, 0.79f));
        Block(stool + new Vector3(0, 0.4f, 0), new Vector3(0.34f, 0.8f, 0.34f));
        // One block covers both shelves: it reaches from 1.1 to 2.1, and the tallest bottle on the
        // upper board ends at about 2.01.
        Block(new Vector3(Left - 0.15f, 1.6f, middle.Z), new Vector3(0.3f, 1, length));
        var random = Seeds.For(18, 4);
        foreach (var height in new[] { 1.25f, 1.68f })
        {
            var board = new Vector3(Left - 0.12f, height, middle.Z);
            S.With(0xFFE0B0, SurfaceKind.Lamp).Box(board, new Vector3(0.22f, 0.025f, length), Round(0.008f));
            for (var i = 0; i < 15 && IsNear; i++)
            {
                // The ranges fit the shelves: a bottle is at most 0.09 wide at a spacing of 0.175,
                // and at most 0.32 tall below a board about 0.42 higher.
                var (tall, wide) = (random.Between(0.2f, 0.32f), random.Between(0.032f, 0.045f));
                S.With(random.Pick(Paints.Coral, Paints.Teal, Paints.Marigold, 0x7A4A8C, 0x5F8F4E, 0xF0E6D2)).Lathe(
                    board + new Vector3(0, 0.013f, (i - 7) * 0.175f), 10, (wide, 0), (wide, tall * 0.6f), (wide * 0.35f, tall * 0.78f),
                    (wide * 0.35f, tall), (0, tall));
            }
        }
    }

    /// <summary>Draws a sofa with its back to the wall behind it.</summary>
    void DrawSofa(Vector3 middle, float turn, float length)
    {
        // Rotation comes before translation, so the sofa turns about its own middle. Its back is
        // at -z before the turn: 90 puts it towards the right wall, 180 towards the partition.
        S.Place = Matrix4x4.CreateRotationY(turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(middle);
        S.With(0x8E2F4A).Box(new Vector3(0, 0.2f, 0), new Vector3(length, 0.32f, 0.7f), Round(0.05f));
        S.Box(new Vector3(0, 0.62f, -0.28f), new Vector3(length, 0.6f, 0.18f), Round(0.07f));
        S.With(0xA63C58);
        // The cushions have the height of a seat.
        foreach (var side in new[] { -1, 1 })
            S.Box(new Vector3(side * length / 4, 0.4f, 0.04f), new Vector3(length / 2 - 0.04f, 0.12f, 0.56f), Round(0.05f));
        // Without this reset, everything drawn later would be turned and moved like the sofa.
        S.Place = Matrix4x4.Identity;
        // The block isn't rotated, so length and depth are swapped instead. This fits quarter
        // turns only: a sofa of 1.9 turned by 90 gets 0.72 along x and 1.9 along z.
        var size = turn % 180 == 0 ? new Vector3(length, 0.9f, 0.72f) : new Vector3(0.72f, 0.9f, length);
        Block(middle + new Vector3(0, 0.45f, 0), size);
    }
}
