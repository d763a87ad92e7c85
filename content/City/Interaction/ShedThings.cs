namespace City.Interaction;

/// <summary>Draws the parts of garden sheds that players use. Their origin is on the ground before the shed's front.</summary>
static class ShedThings
{
    const float Width = 0.9f, Height = 1.8f;

    /// <summary>Draws dark shelves with garden things.</summary>
    internal static void DrawInside(Shaper s)
    {
        s.With(0x3B2F2A).Box(new Vector3(0, Height / 2, 0.01f), new Vector3(Width, Height, 0.02f));
        s.With(0x6B4B36);
        for (var i = 0; i < 3; i++)
            s.Box(new Vector3(0, 0.5f + i * 0.45f, 0.03f), new Vector3(Width - 0.06f, 0.03f, 0.04f));
        s.With(Paints.Coral).Box(new Vector3(-0.2f, 0.6f, 0.035f), new Vector3(0.2f, 0.16f, 0.03f), 0.01f);
        s.With(Paints.Teal).Box(new Vector3(0.16f, 0.62f, 0.035f), new Vector3(0.14f, 0.2f, 0.03f), 0.01f);
        s.With(Paints.Marigold).Box(new Vector3(0.05f, 1.05f, 0.035f), new Vector3(0.3f, 0.15f, 0.03f), 0.01f);
        s.With(0x9FA6AE).Box(new Vector3(-0.28f, 1.06f, 0.035f), new Vector3(0.1f, 0.18f, 0.03f), 0.01f);
        s.With(Paints.Cream).Box(new Vector3(-0.1f, 1.5f, 0.035f), new Vector3(0.36f, 0.14f, 0.03f), 0.01f);
        s.With(Paints.Wood).Box(new Vector3(0.33f, 0.25f, 0.035f), new Vector3(0.03f, 0.46f, 0.03f));
    }

    /// <summary>Draws the door from its hinge at the right to the left.</summary>
    internal static void DrawDoor(Shaper s)
    {
        const float board = Width / 5;
        for (var i = 0; i < 5; i++)
            s.With(i % 2 == 0 ? Paints.Trim : 0xF1E7D8)
                .Box(new Vector3(-(i + 0.5f) * board, Height / 2, 0.02f), new Vector3(board - 0.006f, Height - 0.03f, 0.035f), 0.006f);
        s.With(Paints.Metal);
        foreach (var y in new[] { 0.35f, 1.4f })
            s.Box(new Vector3(-Width / 2, y, 0.042f), new Vector3(Width - 0.06f, 0.05f, 0.012f));
        s.Box(new Vector3(-Width + 0.1f, 0.95f, 0.06f), new Vector3(0.03f, 0.14f, 0.04f), 0.01f);
    }

    /// <summary>Draws a lantern on an arm at head height.</summary>
    internal static void DrawLantern(Shaper s)
    {
        s.With(Paints.Metal).Tube(6, 0.016f, 0.016f, new Vector3(0, 1.86f, 0), new Vector3(0, 1.96f, 0.1f), new Vector3(0, 1.93f, 0.16f));
        s.Lathe(new Vector3(0, 1.62f, 0.16f), 8, (0.07f, 0), (0.085f, 0.02f), (0.06f, 0.03f));
        s.With(0xE9DCC6).Lathe(new Vector3(0, 1.65f, 0.16f), 8, (0.055f, 0), (0.07f, 0.16f));
        s.With(Paints.Metal).Lathe(new Vector3(0, 1.81f, 0.16f), 8, (0.1f, 0), (0.05f, 0.06f), (0, 0.08f));
    }

    /// <summary>Draws the glass of the lit lantern.</summary>
    internal static void DrawGlow(Shaper s) =>
        s.With(Paints.LampLight, SurfaceKind.Lamp).Lathe(new Vector3(0, 1.648f, 0.16f), 8, (0.058f, 0), (0.073f, 0.162f));
}
