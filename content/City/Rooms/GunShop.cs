/*
 * Supplies the gun shop's counter, serving spot and drawing to ShopRoom. The keeper, the serving
 * spot and the drawn counter are offsets from the one point till, so they move together. Draw lays
 * the floor and walls and then calls a method for each large piece, and most of those also hand a
 * plain box to Block. S carries state between calls: a paint stays set until the next With, and
 * Place moves all that follows, so code that sets Place returns it to Identity. x grows to the
 * left for a visitor facing the back wall, and z towards the street.
 */
using City.Props;

namespace City.Rooms;

/// <summary>The gun shop: weapons on the left wall, a counter at the back, and a target as decoration.</summary>
sealed class GunShop : ShopRoom
{
    /// <summary>Row of this shop's counter in the table Shop.</summary>
    const int CounterShop = 36;

    /// <summary>
    /// Floor point at the middle of the counter. From z = -6.1 the keeper comes to stand behind it
    /// at -6.8 and the serving spot before it at -5.
    /// </summary>
    static readonly Vector3 till = new(-0.3f, 0, -6.1f);

    protected override int[] ShopIds => [CounterShop];

    internal override Vector3? Keeper => till - new Vector3(0, 0, 0.7f);

    protected override Vector3 Service => till + new Vector3(0, 0, 1.1f);

    protected override IEnumerable<(string Kind, Vector3 Place, float Turn)> Stands => [("GunWall", new(Left - 0.01f, 0, -3.6f), -90)];

    /// <summary>
    /// The spot is centred on x = 0 and not on till.X, and lies 0.15 nearer the street than
    /// Service, at z = -4.85.
    /// </summary>
    protected override IEnumerable<object> Furnish() =>
        [ServeAt(CounterShop, new Vector3(0, 0, Service.Z + 0.15f), "#我要买东西", "", width: 5.2f)];

    protected override void Draw()
    {
        // The surface starts at the right front corner and is spanned by one vector to the back
        // and one to the left. The remainder grows by 1 from row to row and by 3 from column to
        // column, so tiles that share an edge differ in colour.
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, -Depth), new Vector3(Width, 0, 0), 7, 18,
            static (column, row) => ((row * 5 + column * 3) % 4) switch { 0 => 0x8A6546, 1 => 0x7F5B3E, 2 => 0x946E4D, _ => 0x866143 });
        DrawWalls(side: 0xDCD2BE, lower: 0x3B5A4E, back: 0x2E4A44, ceiling: 0xEFE7D8);
        DrawTarget(new Vector3(Right + 0.05f, 1.65f, -4.6f));
        DrawLockers(new Vector3(Right + 0.26f, 0, -2.4f));
        DrawCounter();
        S.With(Paints.Marigold, SurfaceKind.Lamp)
            .Letters("GUNS", new Vector3(-0.3f, 2.5f, Back + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.3f);
        foreach (var z in new[] { -2.2f, -4.6f })
            DrawPendant(new Vector3(0, 2.55f, z), 0x3B5A4E, 0.28f);
        DrawBench(new Vector3(-1.5f, 0, -Front - 0.5f));
        DrawCase(new Vector3(-1.15f, 0, -3.9f));
        // The two guns hang above the shelf of boxes that DrawCounter puts at a height of 1.54.
        foreach (var (name, y) in new[] { ("Rifle", 2.08f), ("Shotgun", 1.84f) })
            Lay(name, new Vector3(till.X + 0.15f, y, Back + 0.07f), Matrix4x4.CreateRotationY(-MathF.PI / 2), 1.4f);
        DrawCrates(new Vector3(Right + 0.42f, 0, Back + 0.45f));
    }

    /// <summary>
    /// Draws a weapon at a place in the room. The matrices apply from left to right, so the weapon
    /// is scaled and turned about its own origin before it is moved; with the translation first,
    /// the place itself would be scaled and turned.
    /// </summary>
    void Lay(string name, Vector3 place, Matrix4x4 turn, float scale)
    {
        S.Place = Matrix4x4.CreateScale(scale) * turn * Matrix4x4.CreateTranslation(place);
        Weapons.Draw(name, S);
        S.Place = Matrix4x4.Identity;
    }

    /// <summary>Draws a show-case that is open to the eye from above.</summary>
    void DrawCase(Vector3 middle)
    {
        var (width, length) = (0.72f, 1.9f);
        S.With(0x6F4E37).Box(middle + new Vector3(0, 0.38f, 0), new Vector3(width, 0.76f, length), Round(0.02f));
        S.With(0x8C3B2E).Box(middle + new Vector3(0, 0.765f, 0), new Vector3(width - 0.06f, 0.012f, length - 0.06f));
        S.With(Paints.Marigold, SurfaceKind.Metal);
        // One loop makes all four rims: side moves the first box along x for a long rim and the
        // second along z for a short one.
        foreach (var side in new[] { -1, 1 })
            S.Box(middle + new Vector3(side * (width / 2 - 0.015f), 0.82f, 0), new Vector3(0.03f, 0.12f, length))
                .Box(middle + new Vector3(0, 0.82f, side * (length / 2 - 0.015f)), new Vector3(width, 0.12f, 0.03f));
        var things = new[] { "Pistol", "Scope", "SubmachineGun", "Silencer", "Pistol" };
        // With five things, i - 2 runs from -2 to 2, so they lie from -0.7 to 0.7 along a case
        // that reaches 0.95 each way.
        for (var i = 0; i < things.Length; i++)
            Lay(things[i], middle + new Vector3(i == 2 ? -0.05f : 0, 0.8f, (i - 2) * 0.35f),
                Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateRotationY(1.3f), 1.5f);
        // The block is 1 high, above the rims that end at 0.88, so it also takes in the goods that
        // lie in the case.
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(width, 1, length));
    }

    void DrawCrates(Vector3 foot)
    {
        // Crates are 0.39 high and centred at 0.2 and 0.6, so the upper one starts 0.01 above the
        // lower.
        foreach (var (y, turn, band) in new[] { (0.2f, 4f, Paints.Coral), (0.6f, -7f, Paints.Marigold) })
        {
            S.Place = Matrix4x4.CreateRotationY(turn * Angles.ToRadians) * Matrix4x4.CreateTranslation(foot + new Vector3(0, y, 0));
            S.With(0xB98A55).Box(default, new Vector3(0.62f, 0.39f, 0.5f), Round(0.015f));
            // The band is 0.01 larger than the crate each way; with equal sizes, its faces would
            // coincide with those of the crate.
            S.With(band).Box(default, new Vector3(0.63f, 0.1f, 0.51f));
        }
        S.Place = Matrix4x4.Identity;
        // One upright block serves both crates and ignores their small turns.
        Block(foot + new Vector3(0, 0.4f, 0), new Vector3(0.66f, 0.8f, 0.54f));
    }

    void DrawTarget(Vector3 middle)
    {
        // Radii fall from 0.5 to 0.1 while each disc sits 0.006 further into the room, so a
        // smaller disc shows in front of the larger one.
        for (var ring = 0; ring < 5; ring++)
        {
            // The turn sends the lathe's upward axis to +x, so the discs face away from the right
            // wall.
            S.Place = Matrix4x4.CreateRotationZ(-MathF.PI / 2) * Matrix4x4.CreateTranslation(middle + new Vector3(ring * 0.006f, 0, 0));
            S.With(ring % 2 == 0 ? Paints.Coral : 0xF4F0E4)
                .Lathe(default, 22, (0.5f - ring * 0.1f, 0), (0.5f - ring * 0.1f, 0.02f), (0, 0.02f));
        }
        S.Place = Matrix4x4.Identity;
    }

    void DrawLockers(Vector3 foot)
    {
        S.With(0x4E6470, SurfaceKind.Metal).Box(foot + new Vector3(0, 0.95f, 0), new Vector3(0.46f, 1.9f, 1.5f), Round(0.015f));
        // Doors are 0.45 wide at a spacing of 0.49, which leaves a gap of 0.04 between them.
        for (var i = -1; i <= 1; i++)
        {
            S.With(0x5D7682).Box(foot + new Vector3(0.235f, 0.95f, i * 0.49f), new Vector3(0.014f, 1.8f, 0.45f), Round(0.006f));
            S.With(Paints.Marigold, SurfaceKind.Metal)
                .Box(foot + new Vector3(0.25f, 1, i * 0.49f + 0.16f), new Vector3(0.03f, 0.12f, 0.02f));
        }
        Block(foot + new Vector3(0, 0.95f, 0), new Vector3(0.5f, 1.9f, 1.5f));
    }

    void DrawCounter()
    {
        S.With(0x6F4E37).Box(till + new Vector3(0, 0.46f, 0), new Vector3(2.8f, 0.92f, 0.6f), Round(0.02f));
        S.With(0xBFD6D8).Box(till + new Vector3(0, 0.96f, 0), new Vector3(2.86f, 0.05f, 0.66f), Round(0.012f));
        S.With(Paints.Coral).Box(till + new Vector3(1, 1.08f, -0.03f), new Vector3(0.36f, 0.18f, 0.3f), Round(0.03f), new Vector2(1, 0.7f));
        // These lie on the counter top at their own size, without the scale that Lay applies.
        foreach (var (name, x) in new[] { ("Pistol", -0.7f), ("Scope", -0.15f), ("Silencer", 0.25f) })
        {
            S.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateRotationY(0.5f)
                * Matrix4x4.CreateTranslation(till + new Vector3(x, 1.01f, 0.05f));
            Weapons.Draw(name, S);
        }
        S.Place = Matrix4x4.Identity;
        Block(till + new Vector3(0, 0.5f, 0), new Vector3(2.86f, 1, 0.66f));
        // Fourteen boxes at steps of 0.185 run from -1.2 to 1.205 about the till, within the 2.8
        // of the shelf below them.
        for (var i = 0; i < 14; i++)
            S.With(i % 3 == 0 ? Paints.Coral : i % 3 == 1 ? Paints.Marigold : 0x4E6470)
                .Box(new Vector3(till.X - 1.2f + i * 0.185f, 1.62f, Back + 0.16f), new Vector3(0.15f, 0.13f, 0.2f), Round(0.008f));
        S.With(0x8A6546).Box(new Vector3(till.X, 1.54f, Back + 0.16f), new Vector3(2.8f, 0.035f, 0.3f), Round(0.008f));
    }

    void DrawBench(Vector3 middle)
    {
        S.With(0x6F4E37).Box(middle + new Vector3(0, 0.22f, 0), new Vector3(2.5f, 0.44f, 0.7f), Round(0.02f));
        S.With(0x3B5A4E).Box(middle + new Vector3(0, 0.48f, 0), new Vector3(2.44f, 0.09f, 0.66f), Round(0.03f));
        // The weapon is doubled in size, laid on its side by the turn about z, and then turned
        // along the bench.
        S.Place = Matrix4x4.CreateScale(2) * Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateRotationY(MathF.PI / 2)
            * Matrix4x4.CreateTranslation(middle + new Vector3(0.3f, 0.6f, 0));
        Weapons.Draw("LongRifle", S);
        S.Place = Matrix4x4.Identity;
        // The block rises to 1 although the cushion ends at 0.525, so the rifle at 0.6 is inside
        // it too.
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(2.54f, 1, 0.74f));
    }
}
