using System.Text.Json;

namespace City.Props;

/// <summary>
/// Makes the weapons: plain light grey shapes, each with one bright detail. The fist closes around the origin, and the barrel points along
/// z.
/// </summary>
public sealed class Weapons : IRecipe
{
    const int Grey = 0xC9CDD2, Dark = 0x646B76, Sides = 10;

    /// <summary>Direction in which the fingers of the right hand point while the person's arms hang at rest.</summary>
    static readonly Vector3 fingers = new(MathF.Cos(Slope), -MathF.Sin(Slope), 0);

    /// <summary>
    /// Angle in radians between that direction and the horizontal. The hand points down and outwards, with the thumb in front.
    /// </summary>
    const float Slope = 52 * MathF.PI / 180;

    /// <summary>
    /// The guns, with points that the game looks up by their names. The left hand lies below "LeftHandIK" with its palm up.
    /// </summary>
    static readonly (string Name, Action<Shaper> Draw, (string Name, Vector3 Place)[] Points)[] guns =
    [
        ("Pistol", DrawPistol, Points(muzzle: new(0, .062f, .155f), sight: new(0, .086f, -.03f), left: new(-.028f, -.012f, .018f),
            magazine: new(0, -.07f, -.01f), stock: new(0, .03f, -.04f))),
        ("SubmachineGun", DrawSubmachineGun, Points(muzzle: new(0, .058f, .30f), sight: new(0, .11f, .02f), left: new(0, .018f, .20f),
            magazine: new(0, -.04f, .085f), stock: new(0, .035f, -.25f))),
        ("Rifle", DrawRifle, Points(muzzle: new(0, .062f, .50f), sight: new(0, .125f, .03f), left: new(0, .025f, .27f),
            magazine: new(0, -.05f, .10f), stock: new(0, .035f, -.30f))),
        ("Shotgun", DrawShotgun, Points(muzzle: new(0, .065f, .56f), sight: new(0, .10f, .04f), left: new(0, .018f, .30f),
            magazine: new(0, .01f, .10f), stock: new(0, .015f, -.32f))),
        ("LongRifle", DrawLongRifle, Points(muzzle: new(0, .062f, .74f), sight: new(0, .125f, .04f), left: new(0, .02f, .30f),
            magazine: new(0, -.02f, .10f), stock: new(0, .025f, -.32f))),
    ];

    static readonly (string Name, Action<Shaper> Draw)[] others =
    [
        ("Bat", static s => s.With(0xD9B98C).Tube(Sides, .014f, .032f, new(0, 0, -.10f), new(0, 0, .12f), new(0, 0, .42f), new(0, 0, .66f))
            .With(Paints.Teal).Tube(Sides, .018f, .018f, new(0, 0, -.10f), new(0, 0, .09f))),
        ("Scope", static s => s.With(Dark).Tube(Sides, .017f, .017f, new(0, .032f, -.08f), new(0, .032f, .07f))
            .Tube(Sides, .017f, .025f, new(0, .032f, .07f), new(0, .032f, .13f)).Box(new(0, .012f, 0), new(.016f, .024f, .06f), .002f)
            .With(Paints.Teal).Tube(Sides, .0255f, .0255f, new(0, .032f, .122f), new(0, .032f, .128f))),
        ("Silencer", static s => s.With(Dark).Tube(Sides, .016f, .016f, default, new(0, 0, .16f))),
        ("HeavyRounds", static s => s.With(Grey).Box(new(0, .03f, 0), new(.09f, .05f, .06f), .003f)
            .With(Paints.Coral).Box(new(0, .03f, 0), new(.0915f, .014f, .0615f), .003f)),
        ("Rounds", static s => s.With(Grey).Box(new(0, .03f, 0), new(.09f, .05f, .06f), .003f)
            .With(Paints.Teal).Box(new(0, .03f, 0), new(.0915f, .014f, .0615f), .003f)),
        ("Cash", static s => s.With(0x8FBF9A).Box(new(0, .02f, 0), new(.15f, .03f, .07f), .002f)
            .With(Paints.Cream).Box(new(0, .02f, 0), new(.03f, .0315f, .0715f), .002f)),
        ("Bottle", static s => s.With(0x4F8A6A)
            .Lathe(default, Sides, (0, 0), (.036f, 0), (.038f, .15f), (.014f, .21f), (.014f, .27f), (0, .27f))
            .With(Paints.Cream).Lathe(default, Sides, (.039f, .05f), (.039f, .11f))),
        ("ThrownBottle", static s => s.With(0x4F8A6A)
            .Lathe(default, Sides, (0, -.12f), (.034f, -.12f), (.036f, .03f), (.014f, .09f), (.014f, .14f), (0, .14f))),
        ("Banger", static s => s.With(Grey).Lathe(default, Sides, (0, -.06f), (.026f, -.06f), (.028f, .05f), (.012f, .065f), (0, .065f))
            .With(Paints.Coral).Lathe(default, Sides, (.0285f, -.02f), (.0285f, .015f))),
        ("SmokePot", static s => s.With(Grey).Lathe(default, Sides, (0, -.06f), (.028f, -.06f), (.028f, .05f), (.012f, .065f), (0, .065f))
            .With(Paints.Teal).Lathe(default, Sides, (.0285f, -.02f), (.0285f, .015f))),
        ("FireBottle", static s => s.With(0x8A5F3C)
            .Lathe(default, Sides, (0, -.12f), (.034f, -.12f), (.036f, .03f), (.014f, .09f), (.014f, .13f), (0, .13f))
            .With(Paints.Cream).Tube(6, .009f, .014f, new(0, .12f, 0), new(.012f, .17f, .008f))),
        ("SignalFlare", static s => s.With(Paints.Coral).Tube(Sides, .017f, .017f, new(0, -.1f, 0), new(0, .08f, 0))
            .With(Grey).Tube(Sides, .019f, .019f, new(0, .08f, 0), new(0, .1f, 0))),
        ("Charge", static s => s.With(Grey).Box(default, new(.12f, .09f, .05f), .006f).With(Paints.Coral)
            .Box(default, new(.122f, .02f, .052f), .004f)),
        ("Casing", static s => s.With(Paints.Marigold).Tube(6, .004f, .004f, new(0, 0, -.011f), new(0, 0, .011f))),
    ];

    /// <summary>Draws a weapon as it hangs on a wall.</summary>
    internal static void Draw(string name, Shaper s) =>
        (Array.Find(guns, gun => gun.Name == name).Draw ?? Array.Find(others, other => other.Name == name).Draw)(s);

    public void Make(IOutput output)
    {
        // Rotation from the hand at rest to the hand that holds a gun.
        var held = Angles.FromRotation(Angles.Looking(fingers, Vector3.UnitZ));
        foreach (var (name, draw, points) in guns)
        {
            AddMesh(output, name, draw);
            Write(output, name, new
            {
                name,
                children = new object[]
                {
                    new
                    {
                        name = "Frame", angles = Numbers(held), components = Renderer(name),
                        children = points.Select(static point => new { name = point.Name, position = Numbers(point.Place),
                            angles = Numbers(point.Name == "LeftHandIK" ? LeftPalmUp() : default) }),
                    },
                },
            });
        }
        foreach (var (name, draw) in others)
            AddMesh(output, name, draw);
        // Found weapons lie on their side.
        foreach (var name in guns.Select(static gun => gun.Name).Concat(["Bat", "Scope", "Silencer", "HeavyRounds", "Rounds", "Cash"]))
            Write(output, $"{name}Found", new
            {
                name, children = new[] { new { name = "Lying", position = new[] { 0, .03f, 0 }, angles = new[] { 0, 30, 90 },
                    components = Renderer(name) } },
            });
        // Weapons on display hang on a wall.
        foreach (var name in guns.Select(static gun => gun.Name).Append("Bat"))
            Write(output, $"{name}Shown", new { name, components = Renderer(name) });
        Write(output, "Bat", new
            { name = "Bat", children = new[] { new { name = "Frame", angles = Numbers(held), components = Renderer("Bat") } } });
        Write(output, "Scope", new { name = "Scope", components = Renderer("Scope"),
            children = new[] { new { name = "AimPoint", position = new[] { 0, .032f, -.09f } } } });
        Write(output, "Silencer", new { name = "Silencer", components = Renderer("Silencer"),
            children = new[] { new { name = "ShootEffect", position = new[] { 0, 0, .16f } } } });
        foreach (var name in new[] { "ThrownBottle", "Banger", "SmokePot", "FireBottle", "SignalFlare" })
            output.AddText($"Items/{name}.prefab", JsonSerializer.Serialize(new { name, components = Renderer(name) }), "template");
        Write(output, "Bottle", new
        {
            name = "Bottle", layer = "Sundries",
            components = new object[] { Renderer("Bottle")[0], new Dictionary<string, object>
                { ["$type"] = "BoxCollider", ["Center"] = new[] { 0, .135f, 0 }, ["Size"] = new[] { .08f, .27f, .08f } },
                new Dictionary<string, object> { ["$type"] = "ShotBottle" } },
        });
        Write(output, "Casing", new { name = "Casing", components = Renderer("Casing") });
        Write(output, "Gun", new { name = "Gun" });
    }

    static void AddMesh(IOutput output, string name, Action<Shaper> draw)
    {
        var shaper = new Shaper();
        draw(shaper);
        output.AddMesh($"Items/Weapons/{name}.mesh", shaper.ToMesh());
    }

    static void Write(IOutput output, string name, object tree) =>
        output.AddText($"Items/Weapons/{name}.prefab", JsonSerializer.Serialize(tree), "template");

    static object[] Renderer(string name) =>
        [new Dictionary<string, object> { ["$type"] = "MeshRenderer", ["Mesh"] = $"Items/Weapons/{name}.mesh" }];

    static (string, Vector3)[] Points(Vector3 muzzle, Vector3 sight, Vector3 left, Vector3 magazine, Vector3 stock) =>
    [
        ("ShootEffect", muzzle), ("Barrel_A", muzzle), ("AimPoint", sight), ("Scope", sight with { Y = sight.Y - .035f }),
        ("LeftHandIK", left),
        ("RightHandIK", default), ("Magazine", magazine), ("Stock", stock), ("Grip", left),
        ("ShellEjection", muzzle with { X = .02f, Z = .06f }),
    ];

    /// <summary>
    /// Returns the rotation from the left hand at rest to a hand that carries the barrel with its palm up and the fingers across.
    /// </summary>
    static Vector3 LeftPalmUp()
    {
        var rest = Angles.Looking(fingers with { X = -fingers.X }, Vector3.UnitZ);
        var there = Angles.Looking(new Vector3(.55f, .25f, .8f), new Vector3(-.8f, .1f, .55f));
        return Angles.FromRotation(there * Quaternion.Conjugate(rest));
    }

    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    static void Grip(Shaper s, float lean = .02f) =>
        s.With(Dark).Box(new(0, -.015f, -.012f - lean / 2), new(.03f, .105f, .046f), .006f, topShift: new(0, 0, lean));

    static void Guard(Shaper s) =>
        s.With(Dark).Tube(6, .004f, .004f, new(0, .022f, .078f), new(0, -.008f, .072f), new(0, -.012f, .03f), new(0, .012f, .016f));

    static void DrawPistol(Shaper s)
    {
        Grip(s);
        Guard(s);
        s.With(Grey).Box(new(0, .06f, .055f), new(.03f, .036f, .19f), .005f);
        s.With(Dark).Box(new(0, .034f, .055f), new(.026f, .018f, .165f), .004f)
            .Tube(Sides, .008f, .008f, new(0, .062f, .14f), new(0, .062f, .155f));
        s.With(Paints.Coral).Box(new(0, .0805f, .13f), new(.005f, .007f, .012f), 0).Box(new(0, .0805f, -.03f), new(.016f, .007f, .01f), 0);
        s.With(Paints.Coral).Box(new(0, .06f, -.02f), new(.0312f, .012f, .02f), 0);
    }

    static void DrawSubmachineGun(Shaper s)
    {
        Grip(s);
        Guard(s);
        s.With(Grey).Box(new(0, .058f, .075f), new(.042f, .058f, .24f), .007f);
        s.With(Dark).Tube(Sides, .013f, .013f, new(0, .058f, .19f), new(0, .058f, .30f))
            .Box(new(0, -.03f, .085f), new(.024f, .13f, .036f), .004f, topShift: new(0, 0, -.012f))
            .Tube(6, .007f, .007f, new(.014f, .066f, -.04f), new(.014f, .05f, -.24f))
            .Tube(6, .007f, .007f, new(-.014f, .066f, -.04f), new(-.014f, .05f, -.24f))
            .Box(new(0, .03f, -.245f), new(.036f, .10f, .016f), .004f);
        s.With(Paints.Marigold).Box(new(0, .089f, .07f), new(.018f, .01f, .14f), .002f);
    }

    static void DrawRifle(Shaper s)
    {
        Grip(s);
        Guard(s);
        s.With(Grey).Box(new(0, .056f, .06f), new(.042f, .062f, .22f), .007f).Box(new(0, .058f, .25f), new(.038f, .046f, .18f), .008f)
            .Box(new(0, .03f, -.17f), new(.034f, .075f, .26f), .008f, topShift: new(0, 0, .02f));
        s.With(Dark).Tube(Sides, .010f, .010f, new(0, .062f, .33f), new(0, .062f, .50f))
            .Box(new(0, -.025f, .10f), new(.025f, .12f, .055f), .005f, topShift: new(0, 0, -.02f))
            .Box(new(0, .09f, .04f), new(.016f, .008f, .17f), 0).Box(new(0, .102f, .31f), new(.006f, .026f, .012f), 0);
        s.With(Paints.Teal).Box(new(0, .058f, .205f), new(.0395f, .047f, .022f), .004f);
    }

    static void DrawShotgun(Shaper s)
    {
        s.With(0xD9B98C).Box(new(0, .005f, -.16f), new(.034f, .07f, .30f), .012f, topShift: new(0, 0, .02f));
        Guard(s);
        s.With(Grey).Box(new(0, .05f, .06f), new(.042f, .058f, .18f), .008f);
        s.With(Dark).Tube(Sides, .012f, .012f, new(0, .065f, .14f), new(0, .065f, .56f))
            .Tube(Sides, .011f, .011f, new(0, .036f, .14f), new(0, .036f, .46f));
        s.With(Paints.Coral).Tube(Sides, .021f, .021f, new(0, .036f, .23f), new(0, .036f, .37f));
    }

    static void DrawLongRifle(Shaper s)
    {
        Grip(s);
        Guard(s);
        s.With(Grey).Box(new(0, .05f, .10f), new(.04f, .05f, .34f), .008f)
            .Box(new(0, .02f, -.19f), new(.034f, .085f, .25f), .01f, topShift: new(0, 0, .02f));
        s.With(Dark).Tube(Sides, .010f, .008f, new(0, .062f, .25f), new(0, .062f, .74f))
            .Box(new(0, .01f, .10f), new(.026f, .06f, .06f), .004f)
            .Tube(6, .005f, .005f, new(.02f, .066f, -.01f), new(.052f, .05f, -.015f));
        s.With(Paints.Marigold).Box(new(0, .05f, .275f), new(.0415f, .051f, .02f), .004f);
    }
}
