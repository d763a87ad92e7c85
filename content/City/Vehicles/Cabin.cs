namespace City.Vehicles;

/// <summary>
/// Draws the interior of a car: the parts behind doors, bonnet and boot. Measures around a seat match the animations of people who sit on
/// it.
/// </summary>
static class Cabin
{
    const int Cloth = 0x8A6A52, Dash = 0x3A3835, Floor = 0x2B2A2C, Dark = 0x14171C, Metal = 0x6B727A;

    /// <summary>Distance in metres from the middle of the car to that of a seat.</summary>
    internal const float SeatSide = 0.37f;

    const float WheelRadius = 0.18f, WheelTilt = 0.42f;

    static float Cushion(CarShape car) => car.Seats switch { SeatHeight.Low => 0.30f, SeatHeight.Standard => 0.46f, _ => 0.68f };

    /// <summary>Returns the middle of the steering wheel.</summary>
    internal static Vector3 WheelOf(CarShape car) => new(-SeatSide, Cushion(car) + 0.38f, car.Rows[0] + 0.42f);

    /// <summary>Angle in degrees by which the upper edge of the steering wheel leans away from the driver.</summary>
    internal static float WheelAngle => WheelTilt * Angles.ToDegrees;

    internal static void Draw(Shaper body, CarShape car, Plan plan)
    {
        var rear = car.Rows[^1] - 0.45f;
        var wide = (car.HalfWidth - 0.06f) * 2;
        var top = car.TopAt(0);
        var floor = car.Sill + 0.03f;
        body.With(Floor).Box(new Vector3(0, floor - 0.02f, (car.Front + car.Rear) / 2),
            new Vector3(wide - 0.5f, 0.04f, car.Front - car.Rear - 0.5f));
        body.Box(new Vector3(0, floor - 0.02f, (car.Doors[0] + car.Doors[^1]) / 2), new Vector3(wide, 0.04f, car.Doors[0] - car.Doors[^1]));
        // The walls between engine and cabin, and between the last seats and the boot.
        body.With(Dark).Box(new Vector3(0, (floor + top) / 2, car.Doors[0] + 0.06f), new Vector3(wide - 0.04f, top - floor - 0.04f, 0.05f));
        body.Box(new Vector3(0, (floor + top) / 2, rear), new Vector3(wide - 0.04f, top - floor - 0.10f, 0.04f));
        if (rear - car.Base.Y > 0.2f && car.Coach == null)
            Trimmings.DrawBoard(body.With(Dash), plan, top - 0.035f, rear, car.Base.Y, car.Base.Z - 0.03f, gap: 0.1f);
        DrawDashboard(body, car, top);
        DrawSeat(body, car, car.Rows[0], -SeatSide, 0.50f);
        DrawSeat(body, car, car.Rows[0], SeatSide, 0.50f);
        if (car.Rows.Length > 1)
            DrawSeat(body, car, car.Rows[1], 0, 1.30f);
        body.With(Metal, SurfaceKind.Metal).Box(new Vector3(0, top - 0.30f, car.FrontAxle + 0.05f), new Vector3(0.62f, 0.26f, 0.52f),
            0.03f);
        body.With(Paints.Coral).Box(new Vector3(0.05f, top - 0.155f, car.FrontAxle + 0.05f), new Vector3(0.30f, 0.05f, 0.36f), 0.015f);
        body.With(Dark).Box(new Vector3(-0.48f, top - 0.28f, car.FrontAxle - 0.18f), new Vector3(0.24f, 0.20f, 0.18f), 0.01f);
    }

    static void DrawDashboard(Shaper body, CarShape car, float top)
    {
        var face = car.Rows[0] + 0.56f;
        var end = MathF.Max(car.Base.X - 0.10f, face + 0.12f);
        var wheel = WheelOf(car);
        body.With(Dash).Box(new Vector3(0, top - 0.13f, (face + end) / 2), new Vector3(car.Base.Z * 2 - 0.08f, 0.24f, end - face), 0.03f);
        // The gauges, below a small hood.
        body.Box(new Vector3(wheel.X, top + 0.005f, face + 0.08f), new Vector3(0.36f, 0.07f, 0.16f), 0.025f);
        body.With(0xF3EFE4, glow: 120).Box(new Vector3(wheel.X, top - 0.045f, face + 0.001f), new Vector3(0.24f, 0.07f, 0.01f));
        body.With(Dark).Box(new Vector3(0.02f, top - 0.10f, face + 0.001f), new Vector3(0.20f, 0.11f, 0.012f));
        body.With(Dark).Tube(5, 0.022f, 0.022f, wheel, wheel + new Vector3(0, -0.06f, 0.16f));
    }

    static void DrawSeat(Shaper body, CarShape car, float z, float x, float width)
    {
        var cushion = Cushion(car);
        var low = car.Sill + 0.03f;
        body.With(Cloth).Box(new Vector3(x, cushion - 0.08f, z + 0.06f), new Vector3(width, 0.14f, 0.52f), 0.04f);
        body.With(Dark).Box(new Vector3(x, (low + cushion - 0.14f) / 2, z + 0.04f),
            new Vector3(width * 0.7f, MathF.Max(cushion - 0.14f - low, 0.02f), 0.36f));
        // The backrest is so low that head and shoulders are visible from behind.
        body.With(Cloth).Box(new Vector3(x, cushion + 0.18f, z - 0.20f), new Vector3(width, 0.46f, 0.12f), 0.04f, new Vector2(0.88f, 0.8f),
            new Vector3(0, 0, -0.08f));
    }

    /// <summary>Draws the steering wheel around its middle, facing -z.</summary>
    internal static void DrawWheel(Shaper shaper)
    {
        const int steps = 14;
        var path = Enumerable.Range(0, steps + 1).Select(static i => MathF.SinCos(MathF.Tau * i / steps))
            .Select(static way => new Vector3(way.Sin, way.Cos, 0) * WheelRadius).ToArray();
        shaper.With(0x1D1F24).Tube(5, 0.015f, 0.015f, path);
        shaper.Box(new Vector3(0, -0.01f, 0.01f), new Vector3(0.13f, 0.09f, 0.035f), 0.015f);
        foreach (var side in new[] { -1, 1 })
            shaper.Box(new Vector3(side * 0.11f, 0, 0.012f), new Vector3(0.12f, 0.028f, 0.014f));
        shaper.Box(new Vector3(0, -0.11f, 0.012f), new Vector3(0.03f, 0.12f, 0.014f));
    }
}
