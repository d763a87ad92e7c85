using City.Props;

namespace City.Vehicles;

/// <summary>
/// Draws a flat trailer with low sides and some crates. Its origin is on the ground below its coupling, and the trailer is behind it.
/// </summary>
static class Trailer
{
    const int Trim = 0x23272E;

    /// <summary>Radius of the wheels in metres.</summary>
    internal const float Wheel = 0.34f;

    /// <summary>Position of the axle along z.</summary>
    internal const float Axle = -2.75f;

    /// <summary>Distance in metres from the middle to each wheel.</summary>
    internal const float Track = 0.86f;

    /// <summary>Middle of the load area.</summary>
    internal static readonly Vector3 Bed = new(0, 0.66f, -2.6f);

    internal static readonly Prop Prop = new("Trailer", Draw, Solid.Whole, SurfaceTags.Metal, 30, 220);

    /// <summary>Draws the parked trailer, with its wheels and its leg.</summary>
    static void Draw(Shaper s, Detail detail)
    {
        DrawBed(s, detail);
        DrawLeg(s);
        foreach (var side in new[] { -1, 1 })
        {
            var place = s.Place;
            s.Place = Matrix4x4.CreateRotationZ(-side * MathF.PI / 2) * Matrix4x4.CreateTranslation(side * (Track - 0.1f), Wheel, Axle)
                * place;
            Vehicles.Wheel.Draw(s, detail, Wheel);
            s.Place = place;
        }
    }

    internal static void DrawBed(Shaper s, Detail detail)
    {
        const float floor = 0.6f, front = -1.25f, rear = -4.05f, half = 0.76f, side = 0.32f;
        var (length, middle) = (front - rear, (front + rear) / 2);
        var round = detail == Detail.Near ? 0.02f : 0;
        // The coupling and the two bars that lead to it.
        s.With(Trim, SurfaceKind.Metal).Box(new Vector3(0, 0.47f, -0.06f), new Vector3(0.13f, 0.12f, 0.26f), round);
        foreach (var x in new[] { -1, 1 })
            s.Tube(4, 0.035f, 0.035f, new Vector3(0, 0.46f, -0.14f), new Vector3(x * half * 0.8f, 0.5f, front - 0.1f));
        s.With(0x9C7048).Box(new Vector3(0, floor, middle), new Vector3(half * 2, 0.06f, length));
        for (var board = 0; board < 5 && detail == Detail.Near; board++)
            s.With(board % 2 == 0 ? 0xB98455 : 0xA9774B)
                .Box(new Vector3((board - 2) * 0.3f, floor + 0.035f, middle), new Vector3(0.28f, 0.02f, length - 0.06f));
        s.With(new Color32(255, 255, 255), SurfaceKind.Paint, slot: 1);
        foreach (var x in new[] { -1, 1 })
        {
            s.Box(new Vector3(x * half, floor + side / 2, middle), new Vector3(0.05f, side, length), round);
            s.Box(new Vector3(x * Track, 0.74f, Axle), new Vector3(0.26f, 0.05f, 0.92f), round);
        }
        foreach (var z in new[] { front, rear })
            s.Box(new Vector3(0, floor + side / 2, z), new Vector3(half * 2, side, 0.05f), round);
        foreach (var x in new[] { -1, 1 })
            s.With(Paints.RearLight, SurfaceKind.Lamp, LampSlots.Of(isFront: false, isRight: x > 0))
                .Box(new Vector3(x * (half - 0.13f), floor - 0.09f, rear - 0.03f), new Vector3(0.2f, 0.09f, 0.05f), round);
        s.With(0x4E6470, SurfaceKind.Metal)
            .Tube(4, 0.03f, 0.03f, new Vector3(-Track + 0.1f, Wheel, Axle), new Vector3(Track - 0.1f, Wheel, Axle));
    }

    /// <summary>Draws the crates that are on the trailer until players load something else.</summary>
    internal static void DrawCrates(Shaper s)
    {
        foreach (var (place, size, color) in new[]
        {
            (new Vector3(-0.3f, 0.3f, 0.75f), new Vector3(0.8f, 0.6f, 0.9f), 0xC9A06C),
            (new Vector3(0.3f, 0.22f, -0.45f), new Vector3(0.74f, 0.44f, 0.8f), 0xB98F5C),
            (new Vector3(-0.42f, 0.2f, -0.5f), new Vector3(0.5f, 0.4f, 0.6f), Paints.Teal),
        })
        {
            s.With(color).Box(place, size, 0.02f);
            s.With(0x8A5F3C).Box(place + new Vector3(0, size.Y * 0.28f, 0), size * new Vector3(1.02f, 0.12f, 1.02f), 0.008f)
                .Box(place - new Vector3(0, size.Y * 0.28f, 0), size * new Vector3(1.02f, 0.12f, 1.02f), 0.008f);
        }
    }

    internal static void DrawLeg(Shaper s) => s.With(0xB9CDD2, SurfaceKind.Metal)
        .Tube(5, 0.03f, 0.03f, new Vector3(0.14f, 0.08f, -0.5f), new Vector3(0.14f, 0.62f, -0.5f))
        .With(Trim).Box(new Vector3(0.14f, 0.06f, -0.5f), new Vector3(0.07f, 0.12f, 0.14f), 0.02f);
}
