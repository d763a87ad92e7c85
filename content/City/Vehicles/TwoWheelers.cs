/*
 * Holds the measurements of three two-wheelers and the methods that draw them. Each TwoWheeler
 * gets its body, fork and suspension methods as delegates, which TwoWheeler.Draw calls for the
 * parked vehicle and TwoWheelerTemplate calls one by one for the moving parts. Everything draws
 * through a shared Shaper, whose colour, surface and Place carry over from call to call, so
 * methods that change Place put it back. The drawing methods repeat places from the measurements
 * as plain numbers, and both have to change together.
 */
namespace City.Vehicles;

/// <summary>Draws the two-wheelers. Their paint is slot 1.</summary>
static class TwoWheelers
{
    const int Trim = 0x23272E, Rims = 0xC9CED6, Leather = 0x4A3A30;

    /// <summary>
    /// Foot stays at its default because the pedals carry the rider's feet. Gears also keeps its
    /// default: it ends at 40 km/h, just above the top speed of 11 m/s, which is 39.6 km/h.
    /// </summary>
    static readonly TwoWheeler bicycle = new("Bicycle", DrawBicycle, DrawBicycleFork, 0.34f, 0.022f)
    {
        Front = 0.54f, Rear = -0.52f, Head = new(0, 0.84f, 0.36f), Rake = 20, Saddle = new(0, 0.93f, -0.24f),
        Grip = new(0.28f, 1.04f, 0.17f),
        Foot = default, Crank = new(0, 0.28f, -0.06f), Mass = 85, TopSpeed = 11, Acceleration = 2.6f, Lock = 38,
    };

    /// <summary>
    /// The pivot is where the tube in DrawScooterArm begins. The single gear ends at 90 km/h, above
    /// the top speed of 82.8 km/h.
    /// </summary>
    static readonly TwoWheeler scooter = new("Scooter", DrawScooter, DrawScooterFork, 0.23f, 0.06f)
    {
        Front = 0.62f, Rear = -0.55f, Head = new(0, 0.80f, 0.42f), Rake = 22, Saddle = new(0, 0.84f, -0.32f),
        Grip = new(0.32f, 1.05f, 0.20f),
        Foot = new(0.13f, 0.33f, 0.16f), Pillion = new(0, 0.84f, -0.64f), PillionFoot = new(0.20f, 0.34f, -0.30f),
        Rack = new(0, 0.78f, -0.94f), Mass = 190, TopSpeed = 23, Acceleration = 4.2f, Gears = [90], Lock = 34,
        Suspension = new(DrawScooterSlider, DrawScooterArm, new(0, 0.30f, -0.20f))
            { SpringTop = new(0, 0.52f, -0.62f), SpringFoot = new(0, 0.25f, -0.55f), SpringAside = 0.11f },
    };

    /// <summary>
    /// Grip, Foot, PillionFoot and the suspension's pivot repeat points of the drawn handlebar,
    /// pegs and arm. The last gear ends at 185 km/h, above the top speed of 180 km/h.
    /// </summary>
    static readonly TwoWheeler motorbike = new("Motorbike", DrawMotorbike, DrawMotorbikeFork, 0.31f, 0.065f)
    {
        Front = 0.74f, Rear = -0.68f, Head = new(0, 0.88f, 0.50f), Rake = 23, Saddle = new(0, 0.83f, -0.27f),
        Grip = new(0.36f, 1.02f, 0.27f),
        Foot = new(0.20f, 0.33f, -0.10f), Pillion = new(0, 0.87f, -0.62f), PillionFoot = new(0.20f, 0.44f, -0.48f),
        Mass = 270, TopSpeed = 50, Acceleration = 9, Gears = [45, 80, 115, 150, 185],
        Suspension = new(DrawMotorbikeSlider, DrawMotorbikeArm, new(0, 0.40f, -0.16f))
            { SpringTop = new(0, 0.68f, -0.44f), SpringFoot = new(0, 0.36f, -0.60f), SpringAside = 0.1f },
    };

    /// <summary>
    /// Static fields are set in the order of the text, so this list and the props below have to
    /// come after the three vehicles, which would otherwise still be null.
    /// </summary>
    internal static readonly TwoWheeler[] All = [motorbike, scooter, bicycle];

    /// <summary>
    /// The props take the overload of Draw with two arguments, so their lamps are drawn as those of
    /// a parked vehicle.
    /// </summary>
    internal static readonly Prop Bicycle = new("Bicycle", bicycle.Draw, Solid.Whole, SurfaceTags.Metal, 14, 45);
    internal static readonly Prop Scooter = new("Scooter", scooter.Draw, Solid.Whole, SurfaceTags.Metal, 16, 60);
    internal static readonly Prop Motorbike = new("Motorbike", motorbike.Draw, Solid.Whole, SurfaceTags.Metal, 16, 60);

    /// <summary>Returns the place of a pedal relative to the crank. Side 1 is the right.</summary>
    internal static Vector3 PedalAt(int side) => new(side * 0.14f, -side * 0.17f, 0);

    /// <summary>Chooses the surface of a lamp. Those of drivable vehicles can be switched.</summary>
    static Shaper Lamp(this Shaper s, bool isDriven, bool isFront) => isDriven
        ? s.With(isFront ? Paints.LampLight : Paints.RearLight, SurfaceKind.Lamp, LampSlots.Of(isFront, isRight: false))
        : s.With(isFront ? Paints.LampLight : Paints.RearLight, glow: (byte)(isFront ? 90 : 0));

    static Shaper Paint(this Shaper s) => s.With(new Color32(255, 255, 255), SurfaceKind.Paint, slot: 1);

    /// <summary>
    /// Three is the fewest sides that still enclose a space. Callers that need a rounder shape add
    /// to the result: Sides(detail, 12) + 3 gives 15 sides near and 6 further away.
    /// </summary>
    static int Sides(Detail detail, int near) => detail == Detail.Near ? near : 3;

    static void DrawBicycle(Shaper s, Detail detail, bool isDriven)
    {
        // The rear point is the axle, at the height of the wheel's radius. The seat point is the
        // top of the frame, 0.13 m below the saddle.
        var (crank, seat, head, rear) = (new Vector3(0, 0.28f, -0.06f), new Vector3(0, 0.80f, -0.22f), new Vector3(0, 0.82f, 0.36f),
            new Vector3(0, 0.34f, -0.52f));
        var sides = Sides(detail, 6);
        s.Paint();
        foreach (var (from, to) in new[] { (crank, seat), (seat, head), (crank, head + new Vector3(0, -0.08f, 0.02f)) })
            s.Tube(sides, 0.019f, 0.019f, from, to);
        // The four stays spread from about 0.012 m beside the middle to 0.035 m at the axle. Less
        // their own radius of 0.011 m this leaves 0.024 m on each side, just enough for the tyre's
        // 0.022 m.
        foreach (var x in new[] { -0.035f, 0.035f })
            foreach (var from in new[] { crank, seat })
                s.Tube(sides, 0.011f, 0.011f, from + new Vector3(x / 3, 0, 0), rear + new Vector3(x, 0, 0));
        // The post ends inside the saddle, whose underside is at 0.89 m.
        s.With(Rims, SurfaceKind.Metal).Tube(sides, 0.014f, 0.014f, seat, new Vector3(0, 0.90f, -0.245f));
        s.With(Leather).Box(new Vector3(0, 0.915f, -0.26f), new Vector3(0.17f, 0.05f, 0.26f), detail == Detail.Near ? 0.022f : 0,
            top: new Vector2(0.85f, 0.9f));
        s.Lamp(isDriven, isFront: false).Box(new Vector3(0, 0.72f, -0.64f), new Vector3(0.05f, 0.05f, 0.03f));
        // The mudguard is 0.025 m outside the wheel and ends 10 degrees below axle height at the
        // back.
        if (detail == Detail.Near)
            Mudguard(s.Paint(), rear, 0.365f, 0.03f, 20, 190);
    }

    static void DrawBicycleFork(Shaper s, Detail detail, bool isDriven)
    {
        var sides = Sides(detail, 6);
        var (head, axle) = (new Vector3(0, 0.84f, 0.36f), new Vector3(0, 0.34f, 0.54f));
        s.Paint();
        // The legs of the fork start closer together than they end, so that the wheel fits between
        // them at the axle.
        foreach (var x in new[] { -0.045f, 0.045f })
            s.Tube(sides, 0.012f, 0.012f, head + new Vector3(x * 0.7f, -0.10f, 0.035f), axle + new Vector3(x, 0, 0));
        s.Tube(sides, 0.022f, 0.022f, head + new Vector3(0, -0.11f, 0.04f), head + new Vector3(0, 0.05f, -0.015f));
        // The second tube is the whole handlebar in one bent piece. Its ends are the bicycle's
        // Grip and the mirrored point.
        s.With(Rims, SurfaceKind.Metal).Tube(sides, 0.013f, 0.013f, head, new Vector3(0, 1.02f, 0.30f))
            .Tube(sides, 0.012f, 0.012f, new Vector3(-0.28f, 1.04f, 0.17f), new Vector3(-0.2f, 1.04f, 0.27f), new Vector3(0, 1.02f, 0.30f),
            new Vector3(0.2f, 1.04f, 0.27f), new Vector3(0.28f, 1.04f, 0.17f));
        foreach (var x in new[] { -1, 1 })
            s.With(Leather).Tube(sides, 0.018f, 0.018f, new Vector3(x * 0.29f, 1.04f, 0.14f), new Vector3(x * 0.255f, 1.04f, 0.21f));
        s.With(0xC98B4A).Box(new Vector3(0, 0.92f, 0.54f), new Vector3(0.34f, 0.2f, 0.24f), detail == Detail.Near ? 0.02f : 0,
            top: new Vector2(1.1f, 1.1f));
        s.Lamp(isDriven, isFront: true).Box(new Vector3(0, 0.78f, 0.50f), new Vector3(0.07f, 0.07f, 0.05f), 0.01f);
        if (detail == Detail.Near)
            Mudguard(s.Paint(), axle, 0.365f, 0.03f, 60, 170);
    }

    static void DrawScooter(Shaper s, Detail detail, bool isDriven)
    {
        // Away from the near detail the radius is 0, and all roundings derived from it vanish too.
        var round = detail == Detail.Near ? 0.05f : 0;
        // The points of a side slab are z and then y, and the number after them is its width
        // across x.
        s.Paint().SideSlab([new(-0.94f, 0.44f), new(-0.74f, 0.27f), new(-0.16f, 0.25f), new(-0.08f, 0.52f), new(-0.12f, 0.72f),
            new(-0.82f, 0.74f)], 0.42f, round * 2);
        s.Paint().Box(new Vector3(0, 0.27f, 0.12f), new Vector3(0.38f, 0.07f, 0.6f), round / 2);
        // The leg shield leans back.
        s.Box(new Vector3(0, 0.58f, 0.46f), new Vector3(0.46f, 0.66f, 0.07f), round / 2, top: new Vector2(0.55f, 1),
            topShift: new Vector3(0, 0, -0.10f));
        s.With(Trim).Box(new Vector3(0, 0.31f, 0.12f), new Vector3(0.30f, 0.015f, 0.54f));
        // The top of the cushion is at 0.84 m, the height of both Saddle and Pillion, and it is
        // long enough for the two.
        s.With(Leather).Box(new Vector3(0, 0.79f, -0.46f), new Vector3(0.30f, 0.10f, 0.72f), round * 0.8f, top: new Vector2(0.9f, 0.97f));
        s.With(Rims, SurfaceKind.Metal).Tube(Sides(detail, 6), 0.012f, 0.012f, new Vector3(-0.14f, 0.76f, -0.84f),
            new Vector3(-0.14f, 0.88f, -0.95f), new Vector3(0.14f, 0.88f, -0.95f), new Vector3(0.14f, 0.76f, -0.84f));
        s.Lamp(isDriven, isFront: false).Box(new Vector3(0, 0.60f, -0.90f), new Vector3(0.16f, 0.08f, 0.06f), round / 3);
    }

    static void DrawScooterFork(Shaper s, Detail detail, bool isDriven)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        s.With(Rims, SurfaceKind.Metal)
            .Tube(Sides(detail, 6), 0.025f, 0.025f, new Vector3(0.06f, 0.46f, 0.55f), new Vector3(0, 0.98f, 0.35f));
        s.Paint().SideSlab([new(0.36f, 0.36f), new(0.46f, 0.34f), new(0.80f, 0.34f), new(0.90f, 0.28f), new(0.82f, 0.46f),
            new(0.62f, 0.54f),
            new(0.44f, 0.50f)], 0.17f, round);
        s.Paint().Box(new Vector3(0, 1.02f, 0.33f), new Vector3(0.24f, 0.16f, 0.20f), round, top: new Vector2(0.9f, 0.7f));
        // The first point has to equal the scooter's Grip, from which the targets for the hands
        // are made.
        Handlebar(s, detail, new Vector3(0.32f, 1.05f, 0.20f), new Vector3(0.08f, 1.05f, 0.30f));
        s.Lamp(isDriven, isFront: true).Box(new Vector3(0, 1.01f, 0.435f), new Vector3(0.15f, 0.13f, 0.04f), round / 2);
    }

    static void DrawMotorbike(Shaper s, Detail detail, bool isDriven)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        var sides = Sides(detail, 6);
        s.Paint().SideSlab([new(-0.08f, 0.74f), new(0.34f, 0.72f), new(0.44f, 0.82f), new(0.36f, 0.96f), new(0.12f, 0.97f),
            new(-0.08f, 0.84f)],
            0.32f, round * 1.8f);
        s.Paint().SideSlab([new(-0.94f, 0.80f), new(-0.34f, 0.64f), new(-0.06f, 0.66f), new(-0.06f, 0.78f), new(-0.5f, 0.80f),
            new(-0.96f, 0.88f)],
            0.22f, round * 0.8f);
        s.With(Leather).SideSlab([new(-0.86f, 0.82f), new(-0.48f, 0.79f), new(-0.04f, 0.78f), new(-0.07f, 0.86f), new(-0.40f, 0.835f),
            new(-0.50f, 0.88f), new(-0.85f, 0.90f)], 0.27f, round * 0.7f);
        s.With(Trim).SideSlab([new(-0.24f, 0.28f), new(0.20f, 0.27f), new(0.24f, 0.44f), new(0.10f, 0.52f), new(-0.22f, 0.50f)],
            0.30f, round / 2);
        s.With(0x6B727A, SurfaceKind.Metal);
        // Near, four thin plates climb by 0.045 m each and step back by 0.01 m. Otherwise a single
        // block 0.2 m high stands in for them.
        for (var fin = 0; fin < (detail == Detail.Near ? 4 : 1); fin++)
            s.Box(new Vector3(0, 0.54f + fin * 0.045f, 0.06f - fin * 0.01f),
                new Vector3(0.26f, detail == Detail.Near ? 0.028f : 0.2f, 0.24f));
        s.With(Trim).Tube(sides, 0.02f, 0.02f, new Vector3(0, 0.86f, 0.46f), new Vector3(0, 0.40f, 0.30f), new Vector3(0, 0.28f, 0.18f));
        // The exhaust widens from 0.03 m to 0.055 m towards its rear end.
        s.With(Rims, SurfaceKind.Metal)
            .Tube(Sides(detail, 8), 0.03f, 0.055f, new Vector3(0.10f, 0.50f, 0.20f), new Vector3(0.16f, 0.32f, 0.18f),
            new Vector3(0.18f, 0.30f, -0.28f), new Vector3(0.21f, 0.40f, -0.84f));
        // The first tube is the rider's peg and the second the pillion's. Their heights and z are
        // those of Foot and PillionFoot, and both places at x = 0.20 lie on the tubes.
        foreach (var x in new[] { -1, 1 })
            s.With(Trim).Tube(sides, 0.014f, 0.014f, new Vector3(x * 0.14f, 0.33f, -0.10f), new Vector3(x * 0.26f, 0.33f, -0.10f))
                .Tube(sides, 0.014f, 0.014f, new Vector3(x * 0.09f, 0.44f, -0.48f), new Vector3(x * 0.25f, 0.44f, -0.48f));
        s.Lamp(isDriven, isFront: false).Box(new Vector3(0, 0.83f, -0.95f), new Vector3(0.14f, 0.05f, 0.04f), round / 4);
    }

    static void DrawMotorbikeFork(Shaper s, Detail detail, bool isDriven)
    {
        var round = detail == Detail.Near ? 0.05f : 0;
        // These upper tubes lie on the same line as those in DrawMotorbikeSlider, about 23 degrees
        // from upright like Rake. The two overlap between heights of 0.50 and 0.62 m, where the
        // slider's radius of 0.03 m encloses this one's 0.022 m, so no gap opens as long as the
        // slider moves by less than that.
        foreach (var x in new[] { -0.1f, 0.1f })
            s.With(Paints.Marigold, SurfaceKind.Metal).Tube(Sides(detail, 7), 0.022f, 0.022f, new Vector3(x, 0.50f, 0.658f),
                new Vector3(x, 0.96f, 0.46f));
        s.With(Trim).Box(new Vector3(0, 0.80f, 0.53f), new Vector3(0.26f, 0.03f, 0.09f))
            .Box(new Vector3(0, 0.95f, 0.465f), new Vector3(0.26f, 0.03f, 0.09f));
        Handlebar(s, detail, new Vector3(0.36f, 1.02f, 0.27f), new Vector3(0.12f, 1.03f, 0.42f));
        s.With(Trim).Box(new Vector3(0, 1.01f, 0.50f), new Vector3(0.17f, 0.09f, 0.05f), round / 2, topShift: new Vector3(0, 0, -0.04f));
        var place = s.Place;
        // A lathe turns its outline around y, and this rotation points y forward. The matrices
        // apply from left to right: turn, move to the lamp's place, then the place that was set
        // before.
        s.Place = Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, 0.88f, 0.52f) * place;
        // Each pair is a radius and a distance along the axis. The housing opens to the front, and
        // the lens below starts just inside its edge and bulges forward to 0.135 m.
        s.With(Trim).Lathe(default, Sides(detail, 12) + 3, (0, 0), (0.06f, 0), (0.10f, 0.09f), (0.095f, 0.115f));
        s.Lamp(isDriven, isFront: true).Lathe(default, Sides(detail, 12) + 3, (0.095f, 0.11f), (0.05f, 0.13f), (0, 0.135f));
        s.Place = place;
    }

    static void DrawMotorbikeSlider(Shaper s, Detail detail)
    {
        foreach (var x in new[] { -0.1f, 0.1f })
            s.With(Rims, SurfaceKind.Metal)
                .Tube(Sides(detail, 7), 0.03f, 0.03f, new Vector3(x, 0.31f, 0.74f), new Vector3(x, 0.62f, 0.6065f));
        // The mudguard belongs to the slider so that it keeps its distance from the wheel when the
        // fork moves. It is 0.035 m outside the wheel and 0.015 m wider than the tyre on each
        // side.
        Mudguard(s.Paint(), new Vector3(0, 0.31f, 0.74f), 0.345f, 0.08f, 50, 160);
    }

    static void DrawMotorbikeArm(Shaper s, Detail detail)
    {
        // The arm runs from the suspension's pivot to the rear axle, where y is the wheel's radius
        // and z is Rear. Suspension.DrawArm relies on the first point when it moves the pivot to
        // the origin.
        foreach (var x in new[] { -0.1f, 0.1f })
            s.With(Trim).Tube(Sides(detail, 6), 0.022f, 0.018f, new Vector3(x, 0.40f, -0.16f), new Vector3(x, 0.31f, -0.68f));
    }

    /// <summary>
    /// The scooter has only one slider, on the side with positive x. It starts at the height and z
    /// of the front axle.
    /// </summary>
    static void DrawScooterSlider(Shaper s, Detail detail) => s.With(Trim)
        .Tube(Sides(detail, 6), 0.032f, 0.032f, new Vector3(0.08f, 0.23f, 0.62f), new Vector3(0.065f, 0.42f, 0.562f));

    /// <summary>Draws the motor and the exhaust, which swing with the wheel.</summary>
    static void DrawScooterArm(Shaper s, Detail detail) => s.With(Trim)
        .Tube(Sides(detail, 6), 0.035f, 0.03f, new Vector3(-0.12f, 0.30f, -0.20f), new Vector3(-0.12f, 0.23f, -0.55f))
        .With(Rims, SurfaceKind.Metal)
        .Tube(Sides(detail, 8), 0.05f, 0.055f, new Vector3(0.17f, 0.22f, -0.35f), new Vector3(0.19f, 0.26f, -0.82f));

    /// <summary>Draws a symmetrical handlebar with a grip at each end.</summary>
    static void Handlebar(Shaper s, Detail detail, Vector3 grip, Vector3 bend)
    {
        var sides = Sides(detail, 6);
        // Multiplying by this vector mirrors a point to the other side.
        var across = new Vector3(-1, 1, 1);
        s.With(Rims, SurfaceKind.Metal).Tube(sides, 0.013f, 0.013f, grip * across, bend * across, bend, grip);
        // The direction points outwards, so each sleeve reaches 0.03 m beyond the grip's place and
        // 0.10 m inwards from it.
        var along = Vector3.Normalize(grip - bend);
        foreach (var side in new[] { Vector3.One, across })
            s.With(Trim).Tube(sides, 0.019f, 0.019f, (grip + along * 0.03f) * side, (grip - along * 0.10f) * side);
    }

    /// <summary>Draws a mudguard around a part of a wheel. Angles are in degrees from the front over the top.</summary>
    static void Mudguard(Shaper s, Vector3 axle, float radius, float half, int from, int to)
    {
        // Degrees covered by each flat strip.
        const int step = 20;
        for (var at = from; at < to; at += step)
        {
            // The last strip is cut at the end angle. From 20 to 190 there are nine strips, the
            // last of them from 180 to 190; if the start isn't below the end, nothing is drawn.
            var (a, b) = (Around(at), Around(Math.Min(at + step, to)));
            var side = new Vector3(half, 0, 0);
            s.Sheet(a - side, b - side, b + side, a + side);
        }

        Vector3 Around(float degrees)
        {
            // 0 degrees points along z to the front, 90 degrees straight up and 180 degrees to the
            // back.
            var (sin, cos) = MathF.SinCos(degrees * Angles.ToRadians);
            return axle + new Vector3(0, sin, cos) * radius;
        }
    }

    internal static void DrawCrank(Shaper s, Detail detail, Vector3 middle)
    {
        var place = s.Place;
        // The turn lays the lathe's axis along x, so the chainring stands upright, 0.05 m to the
        // side of the crank's middle.
        s.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(middle + new Vector3(0.05f, 0, 0)) * place;
        s.With(Rims, SurfaceKind.Metal).Lathe(default, Sides(detail, 12) + 2, (0, -0.004f), (0.09f, -0.004f), (0.09f, 0.004f), (0, 0.004f));
        s.Place = place;
        // The arms end 0.17 m below the middle on side 1 and above it on side -1, at the height
        // that PedalAt gives the pedals.
        foreach (var side in new[] { 1, -1 })
            s.With(Trim).Tube(Sides(detail, 5), 0.011f, 0.009f, middle + new Vector3(side * 0.07f, 0, 0),
                middle + new Vector3(side * 0.08f, -side * 0.17f, 0));
    }

    internal static void DrawPedal(Shaper s, Vector3 middle) => s.With(Trim).Box(middle, new Vector3(0.09f, 0.022f, 0.08f));

    internal static void DrawWheel(Shaper s, Detail detail, Vector3 axle, float radius, float half)
    {
        var sides = detail == Detail.Near ? 18 : 8;
        var place = s.Place;
        // The wheel is built lying flat around y, and this turn puts its axle along x. All points
        // up to the end of the method are in that flat space.
        s.Place = Matrix4x4.CreateRotationZ(MathF.PI / 2) * Matrix4x4.CreateTranslation(axle) * place;
        // The tyre and rim as a ring: outer side, both edges, and inner side.
        var inner = radius * (half > 0.04f ? 0.64f : 0.9f);
        // The outline ends at its first point, which closes the ring. A half width above 0.04 m
        // selects a motor vehicle's wheel with a thick tyre: the motorbike's hole has a radius of
        // 0.31 * 0.64, about 0.2 m, the bicycle's 0.34 * 0.9, about 0.31 m.
        s.With(Trim).Lathe(default, sides, (inner, -half), (radius * 0.96f, -half), (radius, 0), (radius * 0.96f, half), (inner, half),
            (inner, -half));
        // The hub stands out 0.01 m on both sides of the tyre.
        s.With(Rims, SurfaceKind.Metal).Lathe(default, detail == Detail.Near ? 8 : 4, (0, -half - 0.01f), (radius * 0.14f, -half - 0.01f),
            (radius * 0.14f, half + 0.01f), (0, half + 0.01f));
        var spokes = half > 0.04f ? 5 : 6;
        var width = half > 0.04f ? 0.035f : 0.004f;
        for (var i = 0; i < spokes && detail == Detail.Near; i++)
        {
            // Thick spokes start at the hub, so five of them share the full circle, 72 degrees
            // apart. Thin ones cross the whole wheel, so six over half a circle, 30 degrees apart,
            // look like twelve.
            var (sin, cos) = MathF.SinCos((half > 0.04f ? MathF.Tau : MathF.PI) * i / spokes);
            var (out1, side) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin) * width);
            // A thick spoke is two sheets, each halfway between the middle and one side of the
            // tyre. They narrow from 0.091 m at the hub to 0.07 m at the rim.
            if (half > 0.04f)
                foreach (var y in new[] { -half * 0.5f, half * 0.5f })
                    s.Sheet(out1 * radius * 0.1f + side * 1.3f + new Vector3(0, y, 0), out1 * inner + side + new Vector3(0, y, 0),
                        out1 * inner - side + new Vector3(0, y, 0), out1 * radius * 0.1f - side * 1.3f + new Vector3(0, y, 0));
            else
                s.Sheet(out1 * inner + side, -out1 * inner + side, -out1 * inner - side, out1 * inner - side);
        }
        s.Place = place;
    }
}
