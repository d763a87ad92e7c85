/*
 * Builds the meshes and prefabs of weapons and small items. Make runs the whole recipe: it gives
 * the draw methods in guns and others a new Shaper each, stores the meshes, and writes prefabs
 * that refer to them by path, in variants for the hand, the ground and the wall. Tables and draw
 * methods depend on each other: the points in guns are typed-in places on the drawn shape, so
 * moving a barrel or a rail means changing both. Draw lets a caller add a weapon to a Shaper of
 * its own.
 */
using System.Text.Json;

namespace City.Props;

/// <summary>
/// Makes the weapons: light grey metal, a stock in one colour and one bright detail, so that they are told apart on dark plates. The fist
/// closes around the origin, and the barrel points along z.
/// </summary>
public sealed class Weapons : IRecipe
{
    /// <summary>
    /// Sides is the number of sides of the larger round parts; thin tubes pass smaller numbers of
    /// their own.
    /// </summary>
    const int Grey = 0xA9B2BD, Dark = 0x59616D, Wood = 0xB07C4C, Sides = 10;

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

    /// <summary>
    /// These have no points. The name is both the key for Draw and the file name of the mesh, so
    /// Make's lists of names must match it. Bottle stands with its foot at y = 0, while
    /// ThrownBottle and FireBottle reach from -.12 to above .12, which puts the origin near the
    /// middle of the glass.
    /// </summary>
    static readonly (string Name, Action<Shaper> Draw)[] others =
    [
        ("Bat", static s => s.With(0xD9B98C).Tube(Sides, .014f, .032f, new(0, 0, -.10f), new(0, 0, .12f), new(0, 0, .42f), new(0, 0, .66f))
            .With(Paints.Teal).Tube(Sides, .018f, .018f, new(0, 0, -.10f), new(0, 0, .09f))),
        ("Scope", DrawScope),
        ("Silencer", DrawSilencer),
        ("HeavyRounds", static s => DrawRounds(s, Paints.Coral, columns: 4, length: .062f)),
        ("Rounds", static s => DrawRounds(s, Paints.Teal, columns: 5, length: .034f)),
        ("Cash", DrawCash),
        ("Bottle", static s => s.With(0x4F8A6A)
            .Lathe(default, Sides, (0, 0), (.036f, 0), (.038f, .15f), (.014f, .21f), (.014f, .27f), (0, .27f))
            .With(Paints.Cream).Lathe(default, Sides, (.039f, .05f), (.039f, .11f))),
        ("ThrownBottle", static s => s.With(0x4F8A6A)
            .Lathe(default, Sides, (0, -.12f), (.034f, -.12f), (.036f, .03f), (.014f, .09f), (.014f, .14f), (0, .14f))),
        ("Banger", static s => DrawGrenade(s, Paints.Coral)), ("SmokePot", static s => DrawGrenade(s, Paints.Teal)),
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

    /// <summary>
    /// Meshes and prefabs are linked only by the path built from the name, so a prefab for a name
    /// that is in neither table would refer to a mesh that this method doesn't make.
    /// </summary>
    public void Make(IOutput output)
    {
        // Rotation from the hand at rest to the hand that holds a gun.
        var held = Angles.FromRotation(Angles.Looking(fingers, Vector3.UnitZ));
        foreach (var (name, draw, points) in guns)
        {
            AddMesh(output, name, draw);
            // The turn is on the child "Frame" and not on the root, so the root keeps the axes of
            // the hand. The points are children of Frame and therefore turn with the mesh, which
            // lets the table give them in the coordinates of the drawing.
            Write(output, name, new
            {
                name,
                children = new object[]
                {
                    new
                    {
                        // LeftHandIK alone gets a rotation of its own, because the left hand must
                        // turn its palm up; the other points keep the axes of the gun.
                        name = "Frame", angles = Numbers(held), components = Renderer(name),
                        children = points.Select(static point => new { name = point.Name, position = Numbers(point.Place),
                            angles = Numbers(point.Name == "LeftHandIK" ? LeftPalmUp() : default) }),
                    },
                },
            });
        }
        foreach (var (name, draw) in others)
            AddMesh(output, name, draw);
        // Boxes and money are drawn upright with the base at about y = 0, so they need no child
        // that lays them down, unlike the weapons below.
        foreach (var name in new[] { "HeavyRounds", "Rounds", "Cash" })
            Write(output, $"{name}Found", new { name, components = Renderer(name) });
        // Found weapons lie on their side.
        foreach (var name in guns.Select(static gun => gun.Name).Concat(["Bat", "Scope", "Silencer"]))
            Write(output, $"{name}Found", new
            {
                name, children = new[] { new { name = "Lying", position = new[] { 0, .03f, 0 }, angles = new[] { 0, 30, 90 },
                    components = Renderer(name) } },
            });
        // Weapons on display hang on a wall.
        foreach (var name in guns.Select(static gun => gun.Name).Append("Bat"))
            Write(output, $"{name}Shown", new { name, components = Renderer(name) });
        // The bat is held with the same turn as the guns but has no points, so it doesn't go
        // through the loop above.
        Write(output, "Bat", new
            { name = "Bat", children = new[] { new { name = "Frame", angles = Numbers(held), components = Renderer("Bat") } } });
        // AimPoint lies on the axis of the tube that DrawScope draws at a height of .032, at its
        // rear end at z = -.09.
        Write(output, "Scope", new { name = "Scope", components = Renderer("Scope"),
            children = new[] { new { name = "AimPoint", position = new[] { 0, .032f, -.09f } } } });
        // The effect starts at the front end of the silencer, whose tube is .16 long.
        Write(output, "Silencer", new { name = "Silencer", components = Renderer("Silencer"),
            children = new[] { new { name = "ShootEffect", position = new[] { 0, 0, .16f } } } });
        // These prefabs go directly into Items, so they can't use Write, which adds the folder
        // Weapons. Their meshes are still in that folder, where Renderer looks for them.
        foreach (var name in new[] { "ThrownBottle", "Banger", "SmokePot", "FireBottle", "SignalFlare" })
            output.AddText($"Items/{name}.prefab", JsonSerializer.Serialize(new { name, components = Renderer(name) }), "template");
        // The collider is .27 high with its middle at .135, so it spans the bottle from foot to
        // mouth, and its width of .08 just covers the label's radius of .039. Renderer returns an
        // array, of which the first entry joins the other two components here.
        Write(output, "Bottle", new
        {
            name = "Bottle", layer = "Sundries",
            components = new object[] { Renderer("Bottle")[0], new Dictionary<string, object>
                { ["$type"] = "BoxCollider", ["Center"] = new[] { 0, .135f, 0 }, ["Size"] = new[] { .08f, .27f, .08f } },
                new Dictionary<string, object> { ["$type"] = "ShotBottle" } },
        });
        Write(output, "Casing", new { name = "Casing", components = Renderer("Casing") });
        // This prefab has only a name: no mesh, no components and no children.
        Write(output, "Gun", new { name = "Gun" });
    }

    /// <summary>
    /// A new Shaper for each mesh keeps shapes and paint of one item out of the next. The path must
    /// stay the same as the one in Renderer.
    /// </summary>
    static void AddMesh(IOutput output, string name, Action<Shaper> draw)
    {
        var shaper = new Shaper();
        draw(shaper);
        output.AddMesh($"Items/Weapons/{name}.mesh", shaper.ToMesh());
    }

    static void Write(IOutput output, string name, object tree) =>
        output.AddText($"Items/Weapons/{name}.prefab", JsonSerializer.Serialize(tree), "template");

    /// <summary>
    /// A dictionary is needed because "$type" can't be the name of a property in C#. The result is
    /// an array, so that it can serve directly as a prefab's list of components.
    /// </summary>
    static object[] Renderer(string name) =>
        [new Dictionary<string, object> { ["$type"] = "MeshRenderer", ["Mesh"] = $"Items/Weapons/{name}.mesh" }];

    /// <summary>
    /// Five places become ten points. The right hand is at the origin, where the fist closes. Scope
    /// is .035 below the line of sight, because the scope's own axis is .032 above its feet: on the
    /// rifle the scope sits at .125 - .035 = .09, inside the rail that spans .086 to .094, and one
    /// looks through it at .122. ShellEjection keeps only the height of the muzzle.
    /// </summary>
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
        // The left hand at rest is the mirror image of the right, hence the changed sign of X. The
        // product works from right to left: the conjugate first undoes the pose at rest, then
        // there applies the new one. Swapping the factors would give a different rotation.
        var rest = Angles.Looking(fingers with { X = -fingers.X }, Vector3.UnitZ);
        var there = Angles.Looking(new Vector3(.55f, .25f, .8f), new Vector3(-.8f, .1f, .55f));
        return Angles.FromRotation(there * Quaternion.Conjugate(rest));
    }

    /// <summary>
    /// JsonSerializer leaves out fields by default, and X, Y and Z are fields of Vector3, so a
    /// vector has to become an array first.
    /// </summary>
    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];

    /// <summary>
    /// In a SideSlab outline the first number runs along the barrel and the second is the height;
    /// the slab's thickness follows. At height 0 this outline spans about -.036 to .008, so the
    /// origin lies inside the grip, as the fist requires.
    /// </summary>
    static void Grip(Shaper s) =>
        s.With(Dark).SideSlab([new(-.052f, -.068f), new(-.006f, -.07f), new(.002f, -.02f), new(.018f, .038f), new(-.028f, .038f),
            new(-.036f, 0)], .03f, .006f);

    /// <summary>Draws the trigger and the bow around it.</summary>
    static void Guard(Shaper s) =>
        s.With(Dark).Tube(6, .0035f, .0035f, new(0, .026f, .08f), new(0, .004f, .078f), new(0, -.01f, .066f), new(0, -.013f, .044f),
            new(0, -.006f, .024f), new(0, .012f, .014f)).Tube(6, .004f, .003f, new(0, .026f, .044f), new(0, .003f, .04f));

    /// <summary>
    /// The feet end at y = 0, so the origin is the spot that rests on the rail. The tube's axis at
    /// .032 is repeated in the scope's AimPoint in Make.
    /// </summary>
    static void DrawScope(Shaper s)
    {
        s.With(Grey).Tube(Sides, .017f, .017f, new(0, .032f, -.08f), new(0, .032f, .07f))
            .Tube(Sides, .017f, .025f, new(0, .032f, .07f), new(0, .032f, .10f))
            .Tube(Sides, .025f, .025f, new(0, .032f, .10f), new(0, .032f, .13f));
        s.With(Dark).Tube(Sides, .021f, .021f, new(0, .032f, -.09f), new(0, .032f, -.055f))
            .Tube(Sides, .01f, .01f, new(0, .045f, 0), new(0, .062f, 0))
            .Tube(Sides, .01f, .01f, new(-.013f, .032f, 0), new(-.03f, .032f, 0))
            .Box(new(0, .012f, -.03f), new(.016f, .024f, .018f), .002f).Box(new(0, .012f, .04f), new(.016f, .024f, .018f), .002f);
        // The ring is .0008 wider than the tube it surrounds; with equal radii the two surfaces
        // would flicker.
        s.With(Paints.Teal).Tube(Sides, .0258f, .0258f, new(0, .032f, .118f), new(0, .032f, .126f));
    }

    static void DrawSilencer(Shaper s)
    {
        // The origin is the rear end, so the silencer can be put directly on a muzzle. The dark
        // piece behind it reaches .018 back into the barrel, and the one in front stands out by
        // .002 to show as the opening.
        s.With(Grey).Tube(Sides, .016f, .016f, default, new(0, 0, .16f));
        s.With(Dark).Tube(Sides, .009f, .009f, new(0, 0, -.018f), default).Tube(Sides, .007f, .007f, new(0, 0, .158f), new(0, 0, .162f));
        for (var i = 0; i < 4; i++)
            s.Tube(Sides, .0166f, .0166f, new(0, 0, .09f + i * .016f), new(0, 0, .096f + i * .016f));
    }

    /// <summary>Draws a can with a lever and a ring to pull.</summary>
    static void DrawGrenade(Shaper s, int color)
    {
        s.With(Grey).Lathe(default, Sides, (0, -.06f), (.026f, -.06f), (.028f, -.055f), (.028f, .04f), (.014f, .05f), (.014f, .066f),
            (0, .066f));
        s.With(color).Lathe(default, Sides, (.0288f, -.035f), (.0288f, .02f));
        s.With(Dark).Box(new(-.006f, .069f, 0), new(.044f, .008f, .014f), .002f)
            .Tube(6, .006f, .005f, new(-.026f, .068f, 0), new(-.038f, .045f, 0), new(-.038f, -.01f, 0));
        // Eleven points make ten pieces: the last point is a full turn after the first and closes
        // the ring.
        s.With(Paints.Marigold, SurfaceKind.Metal).Tube(5, .0028f, .0028f, [.. Enumerable.Range(0, 11).Select(static i =>
            new Vector3(.033f + .017f * MathF.Cos(i * MathF.Tau / 10), .056f + .017f * MathF.Sin(i * MathF.Tau / 10), .004f))]);
    }

    /// <summary>Draws an open box with cartridges that stand in three rows.</summary>
    static void DrawRounds(Shaper s, int color, int columns, float length)
    {
        const float height = .042f, width = .104f, depth = .066f;
        s.With(color).Box(new(0, height / 2, 0), new(width, height, depth), .002f)
            .Box(new(0, height + .022f, -depth / 2 - .008f), new(width, .05f, .003f), topShift: new(0, 0, -.02f));
        s.With(Paints.Cream).Box(new(0, height / 2, depth / 2), new(width * .6f, height * .5f, .002f));
        // A dark plate closes the top of the box, so the cartridges stand on it at full height and
        // the box needs no inside.
        s.With(0x2D3B4B).Box(new(0, height, 0), new(width - .008f, .002f, depth - .008f));
        // The columns share the width less a margin. Four columns are .0235 apart and five .0188,
        // just more than a cartridge's diameter of .017; six would be about .0157 apart and would
        // overlap.
        var (apart, radius) = ((width - .01f) / columns, .0085f);
        for (var i = 0; i < columns * 3; i++)
        {
            // The remainder gives the column and the whole division the row, both centred on the
            // box. With four columns, i = 5 is column 1 in row 1: x = (1 - 1.5) * .0235 = -.01175
            // and z = 0. The 2f matters, because whole numbers would drop the half.
            var foot = new Vector3((i % columns - (columns - 1) / 2f) * apart, height, (i / columns - 1) * .02f);
            // The case ends with the same radius and height with which the bullet begins, so there
            // is no gap between them.
            s.With(0xE9B93F, SurfaceKind.Metal).Lathe(foot, 8, (radius, 0), (radius, length * .5f), (radius * .8f, length * .56f));
            s.With(0xB5652B, SurfaceKind.Metal).Lathe(foot, 8, (radius * .8f, length * .56f), (radius * .6f, length * .82f), (0, length));
        }
    }

    /// <summary>Draws a bundle of banknotes with a band around it.</summary>
    static void DrawCash(Shaper s)
    {
        const float high = .034f;
        // Odd layers are shifted by 2 mm and have another colour, so the edges look like separate
        // stacks of notes.
        for (var i = 0; i < 4; i++)
            s.With(i % 2 == 0 ? 0x7FB58C : 0xD9E6CF).Box(new(i % 2 * .002f, (i + .5f) * high / 4, 0), new(.16f, high / 4, .075f));
        // The faces of the top note are smaller from one to the next and end at .0355, .036 and
        // .0365, so each leaves a border of the one below and none share a plane. The band drawn
        // last reaches .039 and so covers them.
        s.With(0x7FB58C).Box(new(0, high, 0), new(.16f, .003f, .075f));
        s.With(0xD9E6CF).Box(new(0, high + .0015f, 0), new(.146f, .001f, .061f));
        s.With(0x5E9A70).Box(new(0, high + .002f, 0), new(.136f, .001f, .051f));
        s.With(0xD9E6CF).Lathe(new(.046f, high + .002f, 0), 14, (.017f, 0), (.017f, .001f), (0, .001f))
            .Lathe(new(-.046f, high + .002f, 0), 14, (.017f, 0), (.017f, .001f), (0, .001f));
        s.With(Paints.Marigold).Box(new(0, high / 2 + .001f, 0), new(.034f, high + .008f, .0775f), .001f);
    }

    static void DrawPistol(Shaper s)
    {
        Grip(s);
        Guard(s);
        // The wooden plate is .034 thick and the grip .03, so one slab shows on both sides of it.
        s.With(Wood).SideSlab([new(-.046f, -.06f), new(-.012f, -.062f), new(-.002f, -.012f), new(.008f, .022f), new(-.026f, .022f),
            new(-.032f, -.006f)], .034f, .004f);
        // The barrel's tube ends at z = .155 and height .062, which is the muzzle in the guns
        // table; the other guns keep the same match.
        s.With(Dark).SideSlab([new(-.04f, .026f), new(.138f, .026f), new(.138f, .046f), new(-.05f, .046f)], .026f, .003f)
            .Tube(Sides, .008f, .008f, new(0, .062f, .14f), new(0, .062f, .155f));
        s.With(Grey).SideSlab([new(-.048f, .042f), new(.15f, .042f), new(.15f, .072f), new(.142f, .08f), new(-.036f, .08f),
            new(-.046f, .07f)], .03f, .004f);
        // Details on the sides are single boxes slightly wider than the slide: .0304 and .0306
        // against .03. They stand out by a fraction of a millimetre on both sides, enough to show
        // without flickering.
        s.With(Dark).Box(new(0, .071f, .06f), new(.0304f, .012f, .034f));
        for (var i = 0; i < 4; i++)
            s.Box(new(0, .062f, -.033f + i * .008f), new(.0306f, .024f, .003f));
        s.With(Paints.Coral).Box(new(0, .0835f, .134f), new(.005f, .008f, .01f)).Box(new(0, .0835f, -.028f), new(.018f, .008f, .01f));
    }

    static void DrawSubmachineGun(Shaper s)
    {
        Grip(s);
        Guard(s);
        s.With(Grey).SideSlab([new(-.045f, .034f), new(.19f, .034f), new(.19f, .074f), new(.176f, .087f), new(-.032f, .087f),
            new(-.045f, .074f)], .042f, .006f);
        // The two thin rods at x = .014 and -.014 carry the plate at the shoulder, so the stock
        // looks like bent wire. The front tube ends at the muzzle in the table, z = .30.
        s.With(Dark).Tube(Sides, .018f, .018f, new(0, .058f, .185f), new(0, .058f, .25f))
            .Tube(Sides, .01f, .01f, new(0, .058f, .25f), new(0, .058f, .30f))
            .SideSlab([new(.084f, -.098f), new(.118f, -.092f), new(.104f, .036f), new(.068f, .036f)], .024f, .004f)
            .Tube(6, .006f, .006f, new(.014f, .072f, -.04f), new(.014f, .066f, -.24f))
            .Tube(6, .006f, .006f, new(-.014f, .072f, -.04f), new(-.014f, .066f, -.24f))
            .SideSlab([new(-.254f, -.03f), new(-.238f, -.024f), new(-.232f, .082f), new(-.25f, .086f)], .036f, .004f)
            .Box(new(0, .062f, .05f), new(.0424f, .014f, .05f)).Box(new(0, .1f, .165f), new(.006f, .024f, .01f));
        s.With(Paints.Marigold).Box(new(0, .089f, .05f), new(.018f, .01f, .16f), .002f);
    }

    static void DrawRifle(Shaper s)
    {
        const int green = 0x7E9F78;
        Grip(s);
        Guard(s);
        s.With(Dark).SideSlab([new(.112f, -.092f), new(.152f, -.076f), new(.136f, -.02f), new(.13f, .036f), new(.082f, .036f),
            new(.09f, -.03f)], .025f, .004f);
        s.With(Grey).SideSlab([new(-.055f, .03f), new(.175f, .03f), new(.175f, .08f), new(.16f, .088f), new(-.042f, .088f),
            new(-.055f, .078f)], .042f, .006f);
        s.With(green)
            .SideSlab([new(-.302f, -.04f), new(-.26f, -.032f), new(-.05f, .036f), new(-.05f, .08f), new(-.302f, .08f)], .034f, .007f)
            .SideSlab([new(.17f, .032f), new(.335f, .042f), new(.335f, .078f), new(.17f, .082f)], .04f, .008f);
        s.With(Dark).SideSlab([new(-.314f, -.044f), new(-.299f, -.044f), new(-.299f, .084f), new(-.314f, .084f)], .036f, .004f)
            .Tube(Sides, .009f, .009f, new(0, .062f, .33f), new(0, .062f, .45f))
            .Tube(Sides, .014f, .014f, new(0, .062f, .45f), new(0, .062f, .50f))
            .Box(new(0, .09f, .04f), new(.016f, .008f, .17f)).Box(new(0, .094f, .32f), new(.006f, .036f, .012f));
        // The four dark slots start at z = .2 and end at .312, within the green fore-end from .17
        // to .335, and are .0004 wider than it.
        for (var i = 0; i < 4; i++)
            s.Box(new(0, .064f, .2f + i * .034f), new(.0404f, .009f, .02f));
        s.With(Paints.Marigold).Box(new(0, .06f, 0), new(.0424f, .012f, .026f));
    }

    static void DrawShotgun(Shaper s)
    {
        // Grip isn't called here, because the wooden outline below forms stock and grip in one
        // piece around the origin.
        Guard(s);
        s.With(Wood).SideSlab([new(-.30f, -.085f), new(-.26f, -.08f), new(-.07f, -.03f), new(.015f, -.008f), new(.03f, .03f),
            new(.02f, .07f), new(-.03f, .05f), new(-.08f, .028f), new(-.12f, .036f), new(-.30f, .03f)], .034f, .008f);
        s.With(Grey).SideSlab([new(-.012f, .024f), new(.15f, .024f), new(.15f, .078f), new(.03f, .078f), new(-.012f, .062f)], .042f, .006f);
        // The upper tube is the barrel and ends at the muzzle in the table, z = .56. The lower one
        // ends at .46, and the wooden handle that follows is wrapped around it.
        s.With(Dark).SideSlab([new(-.314f, -.09f), new(-.298f, -.088f), new(-.298f, .034f), new(-.314f, .034f)], .036f, .004f)
            .Tube(Sides, .012f, .012f, new(0, .065f, .14f), new(0, .065f, .56f))
            .Tube(Sides, .011f, .011f, new(0, .036f, .14f), new(0, .036f, .46f));
        s.With(Wood).Tube(Sides, .021f, .021f, new(0, .036f, .23f), new(0, .036f, .37f));
        s.With(Dark);
        for (var i = 0; i < 5; i++)
            s.Tube(Sides, .0216f, .0216f, new(0, .036f, .25f + i * .022f), new(0, .036f, .256f + i * .022f));
        // Spare shells on both sides, and the bead to aim by.
        for (var i = 0; i < 8; i++)
            s.With(Paints.Coral).Tube(8, .0075f, .0075f, new(i % 2 * .05f - .025f, .036f, .045f + i / 2 * .02f),
                new(i % 2 * .05f - .025f, .072f, .045f + i / 2 * .02f));
        // With stays in force until it is called again, so the bead takes the coral of the last
        // shell. A change of colour at the end of the loop would also change the bead.
        s.Box(new(0, .08f, .545f), new(.006f, .01f, .008f));
    }

    static void DrawLongRifle(Shaper s)
    {
        const int sand = 0xC7AE82;
        Grip(s);
        Guard(s);
        s.With(sand).SideSlab([new(-.312f, -.055f), new(-.26f, -.05f), new(-.06f, .014f), new(.27f, .024f), new(.3f, .036f),
            new(.3f, .054f), new(-.06f, .054f), new(-.1f, .066f), new(-.312f, .066f)], .038f, .007f);
        s.With(Grey).SideSlab([new(-.05f, .044f), new(.2f, .044f), new(.2f, .076f), new(.19f, .083f), new(-.04f, .083f), new(-.05f, .076f)],
            .032f, .005f);
        // The barrel narrows from .011 to .008 before the thicker end piece, which ends at the
        // muzzle in the table, z = .74. The small tube at the end of the chain is the bolt's
        // handle, and the bright knob drawn next overlaps its tip.
        s.With(Dark).SideSlab([new(-.324f, -.06f), new(-.309f, -.06f), new(-.309f, .07f), new(-.324f, .07f)], .04f, .004f)
            .Tube(Sides, .011f, .008f, new(0, .062f, .19f), new(0, .062f, .69f))
            .Tube(Sides, .014f, .014f, new(0, .062f, .69f), new(0, .062f, .74f))
            .SideSlab([new(.08f, -.026f), new(.13f, -.026f), new(.134f, .024f), new(.076f, .024f)], .026f, .004f)
            .Box(new(0, .086f, .06f), new(.016f, .008f, .2f))
            .Tube(6, .005f, .005f, new(.014f, .066f, -.01f), new(.048f, .05f, -.015f));
        s.With(Paints.Marigold).Tube(8, .009f, .009f, new(.044f, .052f, -.0145f), new(.058f, .045f, -.016f))
            .Box(new(0, .04f, .25f), new(.0384f, .01f, .03f));
    }
}
