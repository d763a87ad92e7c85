namespace City.Store;

/// <summary>Draws the city around the roof of the department store: blocks with houses and towers, and streets with lamps.</summary>
sealed class StoreSkyline
{
    /// <summary>Height of the streets, relative to the roof.</summary>
    const float Ground = -70;

    /// <summary>Width of the streets in metres.</summary>
    const float Street = 14;

    /// <summary>Distance in metres between the middles of two blocks. The other floors of the store get a block each.</summary>
    const float Apart = StorePlan.Apart;

    /// <summary>Number of blocks on each side of the store.</summary>
    const int Blocks = 4;

    const int Asphalt = 0x6E645C;

    /// <summary>Glow of the streets and blocks at night.</summary>
    const byte Glow = 30;

    readonly Shaper shaper = new();
    readonly Random random = Seeds.For(91, 7);
    readonly HashSet<(float, float)> built = [];

    internal static MeshData Draw()
    {
        var skyline = new StoreSkyline();
        skyline.DrawGround();
        skyline.DrawStore();
        skyline.DrawTowers();
        skyline.DrawHouses();
        return skyline.shaper.ToMesh();
    }

    /// <summary>Draws the house below the roof, and others around the floors, which would float above the streets.</summary>
    void DrawStore()
    {
        DrawHouse(0, 0, new Vector3(StorePlan.Width, -0.1f - Ground, StorePlan.Depth), -Vector3.UnitZ);
        built.Add((0, 0));
        for (var x = -StorePlan.Roof * Apart; x < 0; x += Apart)
        {
            // Faces are invisible from behind, so players on the floor don't see the house around it.
            DrawHouse(x, 0, new Vector3(StorePlan.Width + 2, StorePlan.Height + 2 - Ground, StorePlan.Depth + 2), Vector3.UnitX);
            built.Add((x, 0));
        }
    }

    void DrawTowers()
    {
        for (var i = 0; i < 70; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.399f);
            var away = random.Between(70, 260);
            var size = new Vector3(random.Between(14, 26), random.Between(60, 105), random.Between(14, 26));
            var (x, z) = (BlockAt(sin * away), BlockAt(cos * away));
            if (z == 0 && built.Contains((x, z)))
                continue;
            built.Add((x, z));
            // Towers stand off the streets.
            var free = (new Vector3(Apart - Street) - size) / 2;
            DrawHouse(Math.Clamp(sin * away, x - free.X, x + free.X), Math.Clamp(cos * away, z - free.Z, z + free.Z), size,
                new Vector3(0, 0, -MathF.Sign(cos)));
        }
    }

    static float BlockAt(float place) => MathF.Round(place / Apart) * Apart;

    /// <summary>Draws four low houses on each block without a tower.</summary>
    void DrawHouses()
    {
        const float aside = 12;
        for (var x = -Blocks * Apart; x <= Blocks * Apart; x += Apart)
            for (var z = -Blocks * Apart; z <= Blocks * Apart; z += Apart)
                for (var i = 0; i < 4 && !built.Contains((x, z)); i++)
                    DrawHouse(x + (i % 2 == 0 ? aside : -aside), z + (i < 2 ? aside : -aside),
                        new Vector3(random.Between(17, 23), random.Between(9, 24), random.Between(17, 23)), -Vector3.UnitZ);
    }

    /// <summary>Draws a house with windows on the side that faces the given way.</summary>
    void DrawHouse(float x, float z, Vector3 size, Vector3 facing)
    {
        shaper.With(random.Pick(0x39414F, 0x454B5C, 0x4C4650, 0x36404A)).Box(new Vector3(x, Ground + size.Y / 2, z), size, open: true);
        var wall = Side.At(new Vector3(x, Ground, z) + facing * size / 2, facing, facing.X == 0 ? size.X : size.Z);
        for (var height = size.Y - 2; height > 3; height -= 3.4f)
            for (var column = 1; column <= 5; column++)
            {
                var u = column * wall.Width / 6;
                // Windows have different brightnesses, so that they light up one after another.
                shaper.With(Paints.Glass, SurfaceKind.Glass, glow: (byte)random.Next(2, 256))
                    .Rect(wall, u - 0.75f, height - 0.8f, u + 0.75f, height + 0.8f, 0.1f);
            }
    }

    /// <summary>Draws blocks and streets, and beyond them a plane that ends in the haze.</summary>
    void DrawGround()
    {
        const float half = (Apart - Street) / 2, least = -Blocks * Apart - half, most = Street - least, end = 2400;
        const int land = 0x4A4F5A;
        for (var x = -Blocks * Apart; x <= Blocks * Apart; x += Apart)
            for (var z = -Blocks * Apart; z <= Blocks * Apart; z += Apart)
            {
                Plane(land, x - half, z - half, x + half, z + half);
                Plane(Asphalt, x + half, z - half, x + half + Street, z + half);
                Plane(Asphalt, x - half, z + half, x + half + Street, z + half + Street);
                foreach (var along in new[] { -16, 0, 16 })
                {
                    DrawLamp(new Vector3(x + half + Street / 2, Ground, z + along));
                    DrawLamp(new Vector3(x + along, Ground, z + half + Street / 2));
                }
            }
        Plane(land, -end, -end, end, least);
        Plane(land, -end, most, end, end);
        Plane(land, -end, least, least, most);
        Plane(land, most, least, end, most);

        void Plane(int color, float left, float near, float right, float far) => shaper.With(color, glow: Glow)
            .Floor(new(left, Ground, near), new(left, Ground, far), new(right, Ground, far), new(right, Ground, near));
    }

    /// <summary>Draws a lamp over the street and its circle of light, which can't be seen by day.</summary>
    void DrawLamp(Vector3 place) => shaper.With(Asphalt, glow: 170).Disc(place + Vector3.UnitY * 0.1f, 5.5f, 12, atEdge: Glow)
        .With(Paints.Marigold, glow: 255).Lathe(place, 4, (1, 6), (0, 7));
}
