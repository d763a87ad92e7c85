namespace City.Rooms;

/// <summary>Draws the open cabin of a lift. Players who step into it come out of another cabin.</summary>
static class LiftCabin
{
    const float Wide = 1.7f, Deep = 1.5f, High = 2.5f, Wall = 0.08f;

    /// <summary>Draws the cabin around a place on the ground. Its front faces z.</summary>
    internal static void Draw(Shaper s, Vector3 place, float round, Action<Vector3, Vector3> block)
    {
        foreach (var side in new[] { -1, 1 })
        {
            Part(0x4F6A74, new Vector3(side * (Wide / 2), High / 2, 0), new Vector3(Wall, High, Deep));
            s.With(Paints.Marigold, SurfaceKind.Metal)
                .Box(place + new Vector3(side * (Wide / 2 - 0.02f), High / 2, Deep / 2), new Vector3(0.14f, High, 0.06f), round);
        }
        Part(0x6FA8A0, new Vector3(0, High / 2, -Deep / 2 + Wall / 2), new Vector3(Wide, High, Wall));
        s.With(0x4F6A74).Box(place + new Vector3(0, High - Wall / 2, 0), new Vector3(Wide + 0.1f, Wall, Deep), round);
        s.With(0xB9CDD2, SurfaceKind.Metal).Box(place + new Vector3(0, 0.02f, 0), new Vector3(Wide - Wall, 0.02f, Deep));
        s.Tube(6, 0.02f, 0.02f, place + new Vector3(-0.7f, 0.95f, -Deep / 2 + 0.14f), place + new Vector3(0.7f, 0.95f, -Deep / 2 + 0.14f));
        s.With(Paints.LampLight, SurfaceKind.Lamp).Box(place + new Vector3(0, High - 0.1f, 0), new Vector3(0.9f, 0.03f, 0.7f));
        // The sign above the door.
        s.With(0x23262D).Box(place + new Vector3(0, High + 0.14f, Deep / 2 - 0.02f), new Vector3(0.9f, 0.26f, 0.06f), round);
        s.With(Paints.LampLight, SurfaceKind.Lamp)
            .Letters("LIFT", place + new Vector3(0, High + 0.14f, Deep / 2 + 0.02f), -Vector3.UnitX, Vector3.UnitY, 0.15f);

        void Part(int color, Vector3 at, Vector3 size)
        {
            s.With(color).Box(place + at, size, round);
            block(place + at, size);
        }
    }
}
