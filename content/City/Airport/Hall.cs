namespace City.Airport;

/// Its back wall, and before it the gate, the photo booth, the arch of the security check and the mirrors.
sealed class Hall
{
    internal static readonly Vector3 Booth = new(0, 0, 0), Arch = new(7.5f, 0, 0), Mirror = new(13.5f, 0, 0);

    const float Left = -17, Right = 24, Back = -4.6f, Height = 4.6f;

    readonly Shaper s = new();

    internal MeshData Draw()
    {
        DrawFloor();
        DrawGate();
        DrawWall(-6.6f, 19);
        DrawBooth();
        DrawArch();
        DrawMirror();
        DrawExit();
        return s.ToMesh();
    }

    void DrawFloor()
    {
        for (var x = Left; x < Right; x += 2)
            for (var z = Back; z < 9; z += 2)
                s.With(((int)((x + 40) / 2) + (int)((z + 40) / 2)) % 2 == 0 ? 0xD9D2C6 : 0xD2CABD)
                    .Floor(new Vector3(x, 0, z), new Vector3(x, 0, z + 1.99f), new Vector3(x + 1.99f, 0, z + 1.99f),
                        new Vector3(x + 1.99f, 0, z));
        // What shows in the joints.
        s.With(0xB9B0A2).Floor(new Vector3(Left, -.01f, Back), new Vector3(Left, -.01f, 9), new Vector3(Right, -.01f, 9),
            new Vector3(Right, -.01f, Back));
    }

    void DrawWall(float from, float to)
    {
        const float panel = 1.6f;
        for (var x = from; x < to; x += panel)
        {
            var width = MathF.Min(panel, to - x);
            s.With(0xA9BBB8).Box(new Vector3(x + width / 2, Height / 2, Back - .1f), new Vector3(width - .03f, Height, .2f), .02f);
        }
        s.With(0x8FA3A1).Box(new Vector3((from + to) / 2, .09f, Back + .03f), new Vector3(to - from, .18f, .08f), .01f);
        s.With(Paints.LampLight, SurfaceKind.Lamp)
            .Box(new Vector3((from + to) / 2, 3.5f, Back + .02f), new Vector3(to - from - .4f, .05f, .06f));
    }

    /// A window as wide as the gate, and the sky and the ground behind it.
    void DrawGate()
    {
        const float from = -16.4f, to = -6.6f;
        s.With(0x9CC9E6).Quad(new Vector3(-80, 0, -60), new Vector3(-80, 40, -60), new Vector3(60, 40, -60), new Vector3(60, 0, -60));
        s.With(0x9AA0A6).Floor(new Vector3(-80, -.05f, -60), new Vector3(-80, -.05f, Back), new Vector3(60, -.05f, Back),
            new Vector3(60, -.05f, -60));
        s.With(0xF7F1E2).Floor(new Vector3(-80, -.03f, -24.2f), new Vector3(-80, -.03f, -23.8f), new Vector3(60, -.03f, -23.8f),
            new Vector3(60, -.03f, -24.2f));
        for (var x = from; x <= to + .1f; x += 2.45f)
            s.With(Paints.Trim).Box(new Vector3(x, Height / 2, Back), new Vector3(.12f, Height, .16f), .02f);
        foreach (var y in new[] { .25f, 3.4f })
            s.With(Paints.Trim).Box(new Vector3((from + to) / 2, y, Back), new Vector3(to - from, .12f, .16f), .02f);
        s.With(Paints.Coral).Box(new Vector3(-11.5f, 3.9f, Back + .1f), new Vector3(3.2f, .62f, .1f), .04f);
        s.With(Paints.Trim).Letters("GATE 7", new Vector3(-11.5f, 3.9f, Back + .17f), -Vector3.UnitX, Vector3.UnitY, .34f);
        for (var i = 0; i < 4; i++)
            Seat(new Vector3(-14.6f + i * .7f, 0, -3.2f));
    }

    void Seat(Vector3 place)
    {
        s.With(Paints.Teal).Box(place + new Vector3(0, .45f, 0), new Vector3(.6f, .08f, .52f), .03f)
            .Box(place + new Vector3(0, .78f, -.26f), new Vector3(.6f, .6f, .07f), .03f);
        s.With(Paints.Metal).Box(place + new Vector3(0, .21f, 0), new Vector3(.06f, .42f, .4f), .01f);
    }

    /// Behind who is photographed hangs an even cloth.
    void DrawBooth()
    {
        const float back = -2.3f, width = 3.4f;
        s.With(0x5F8C8A).Box(new Vector3(Booth.X, 1.5f, back), new Vector3(width, 3, .06f), .02f);
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Trim).Box(new Vector3(Booth.X + side * (width / 2 + .06f), 1.55f, back + .04f), new Vector3(.14f, 3.1f, .2f),
                .03f);
        s.With(Paints.Trim).Box(new Vector3(Booth.X, 3.12f, back + .04f), new Vector3(width + .26f, .16f, .24f), .03f);
        s.With(Paints.Marigold).Box(new Vector3(Booth.X, 3.5f, back + .06f), new Vector3(1.7f, .5f, .1f), .05f);
        s.With(Paints.Metal).Letters("PHOTO", new Vector3(Booth.X, 3.5f, back + .13f), -Vector3.UnitX, Vector3.UnitY, .28f);
        s.With(Paints.Coral).Lathe(Booth + new Vector3(0, .002f, 0), 32, (.42f, 0), (.42f, .008f), (0, .008f));
    }

    void DrawArch()
    {
        foreach (var side in new[] { -1, 1 })
            s.With(0xE9EDEC).Box(Arch + new Vector3(0, 1.1f, side * .56f), new Vector3(.5f, 2.2f, .16f), .05f);
        s.With(0xE9EDEC).Box(Arch + new Vector3(0, 2.28f, 0), new Vector3(.5f, .24f, 1.28f), .05f);
        // The belt for bags beside it.
        s.With(Paints.Metal).Box(Arch + new Vector3(0, .42f, -1.6f), new Vector3(3.4f, .84f, .7f), .04f);
        s.With(0x2B2F38).Box(Arch + new Vector3(0, .86f, -1.6f), new Vector3(3.2f, .04f, .56f), .01f);
        s.With(0xE9EDEC).Box(Arch + new Vector3(0, 1.15f, -1.6f), new Vector3(1.2f, .66f, .78f), .08f);
        s.With(Paints.Coral).Box(Arch + new Vector3(-1.2f, 1.02f, -1.6f), new Vector3(.5f, .3f, .36f), .06f);
    }

    void DrawMirror()
    {
        const float back = Back + .06f;
        s.With(0xC9B79C).Box(new Vector3(Mirror.X, 1.7f, back), new Vector3(5.6f, 3.4f, .1f), .02f);
        foreach (var side in new[] { -1, 1 })
        {
            var middle = new Vector3(Mirror.X + side * 1.55f, 1.45f, back + .1f);
            s.With(Paints.Trim).Box(middle, new Vector3(1.1f, 2.3f, .07f), .04f);
            s.With(0xB9CDD2, SurfaceKind.Paint).Box(middle + new Vector3(0, 0, .035f), new Vector3(.96f, 2.16f, .02f));
            s.With(Paints.LampLight, SurfaceKind.Lamp)
                .Lathe(middle + new Vector3(0, 1.3f, .05f), 14, (0, 0), (.09f, .05f), (.09f, .12f), (0, .17f));
        }
        s.With(Paints.Wood).Box(new Vector3(Mirror.X, .42f, back + .42f), new Vector3(1.5f, .08f, .5f), .02f);
        foreach (var side in new[] { -1, 1 })
            s.With(Paints.Metal).Box(new Vector3(Mirror.X + side * .6f, .2f, back + .42f), new Vector3(.05f, .4f, .42f));
    }

    /// Open to the light.
    void DrawExit()
    {
        const float x = 21;
        s.With(0xFFF7E6, SurfaceKind.Lamp)
            .Quad(new Vector3(x + 1, 0, 4), new Vector3(x + 1, Height, 4), new Vector3(x + 1, Height, Back), new Vector3(x + 1, 0, Back));
        foreach (var z in new[] { -2.2f, 2.2f })
            s.With(Paints.Trim).Box(new Vector3(x, Height / 2, z), new Vector3(.3f, Height, .3f), .04f);
        s.With(Paints.Teal).Box(new Vector3(x, 3.2f, 0), new Vector3(.2f, .6f, 4.2f), .04f);
        s.With(Paints.Trim).Letters("CITY", new Vector3(x - .13f, 3.2f, 0), -Vector3.UnitZ, Vector3.UnitY, .36f);
    }

    /// Above the arch; its colour is that of its renderer.
    internal static MeshData DrawLight()
    {
        var s = new Shaper().With(0xFFFFFF, SurfaceKind.Lamp, slot: 1);
        s.Box(new Vector3(-.27f, 2.28f, 0), new Vector3(.04f, .1f, .9f), .01f)
            .Box(new Vector3(.27f, 2.28f, 0), new Vector3(.04f, .1f, .9f), .01f);
        return s.ToMesh();
    }

    /// It rolls towards x.
    internal static MeshData DrawPlane()
    {
        var s = new Shaper();
        const float high = 2.6f;
        s.With(Paints.Trim, SurfaceKind.Paint).Tube(20, .3f, 1.5f, new Vector3(-11, high + 1, 0), new Vector3(-5, high, 0));
        s.Tube(20, 1.5f, 1.5f, new Vector3(-5, high, 0), new Vector3(7, high, 0));
        s.Tube(20, 1.5f, .35f, new Vector3(7, high, 0), new Vector3(9.6f, high - .35f, 0));
        s.With(Paints.Coral, SurfaceKind.Paint)
            .Box(new Vector3(-9.6f, high + 3, 0), new Vector3(2, 3.6f, .2f), .08f, topShift: new Vector3(-1.2f, 0, 0));
        s.Box(new Vector3(-10, high + 1.3f, 0), new Vector3(1.3f, .14f, 5.4f), .05f);
        s.With(0xE3E6E4, SurfaceKind.Paint).Box(new Vector3(0, high - .7f, 0), new Vector3(2.8f, .2f, 21), .08f);
        foreach (var side in new[] { -1, 1 })
        {
            s.With(Paints.Teal, SurfaceKind.Paint)
                .Tube(14, .62f, .5f, new Vector3(2.2f, high - 1.3f, side * 4.6f), new Vector3(-.8f, high - 1.3f, side * 4.6f));
            s.With(Paints.Metal).Tube(8, .1f, .1f, new Vector3(-.6f, high - 1, side * 1.3f), new Vector3(-.6f, .4f, side * 1.3f));
            s.Tube(12, .45f, .45f, new Vector3(-.6f, .45f, side * 1.1f), new Vector3(-.6f, .45f, side * 1.5f));
        }
        s.With(Paints.Metal).Tube(8, .08f, .08f, new Vector3(7, high - 1, 0), new Vector3(7, .3f, 0))
            .Tube(12, .35f, .35f, new Vector3(7, .35f, -.15f), new Vector3(7, .35f, .15f));
        for (var x = -4.5f; x < 6.6f; x += .75f)
            s.With(0x35566B, SurfaceKind.Glass).Box(new Vector3(x, high + .35f, 1.46f), new Vector3(.3f, .38f, .06f), .03f);
        s.With(0x35566B, SurfaceKind.Glass).Box(new Vector3(8.1f, high + .45f, 0), new Vector3(.7f, .36f, 1.3f), .05f);
        s.With(Paints.Coral, SurfaceKind.Paint).Box(new Vector3(1, high - .25f, 1.47f), new Vector3(12, .16f, .06f));
        return s.ToMesh();
    }
}
