namespace City.Vehicles;

/// <summary>
/// The measures of a car in metres. The origin is on the ground between the axles; z is forward. <c>Front</c> and <c>Rear</c> are the ends
/// of the body. <c>Top</c> is the line of bonnet, belt and boot as positions along z with their heights. The windows stand on <c>Base</c>
/// and end in <c>Roof</c>, each given by its front, rear and half width. <c>Rows</c> are the positions of the seats along z.
/// </summary>
sealed record CarShape(
    string Name, float Front, float Rear, float HalfWidth, float FrontAxle, float RearAxle, float Wheel, float Arch, Vector2[] Top,
    Vector3 Base, Vector3 Roof, float Height, float[] Doors, float[] Rows, float Sill = .20f, float Corner = .36f, float Bow = .15f,
    SeatHeight Seats = SeatHeight.Standard, CarExtras Extras = default, CoachShape? Coach = null)
{
    static readonly CarShape saloon = new("Saloon", 2.10f, -2.15f, .90f, 1.32f, -1.32f, .34f, .415f,
        [new(2.1f, .70f), new(1.05f, .93f), new(-1.5f, .95f), new(-2.15f, .93f)],
        new(1.12f, -1.75f, .80f), new(.36f, -.96f, .64f), 1.45f, [.86f, -.12f, -.98f], [0, -.85f]);

    internal static readonly CarShape[] All =
    [
        saloon,
        saloon with { Name = "Taxi", Extras = CarExtras.Taxi },
        saloon with { Name = "Police", Extras = CarExtras.Police },
        new("Compact", 1.78f, -1.72f, .84f, 1.14f, -1.12f, .32f, .40f,
            [new(1.78f, .74f), new(.95f, .95f), new(-1.2f, .98f), new(-1.72f, .96f)],
            new(1.02f, -1.60f, .76f), new(.50f, -1.04f, .63f), 1.50f, [.72f, -.42f], [-.02f], Corner: .40f,
            Extras: CarExtras.RoundLamps | CarExtras.LightRoof),
        new("Sports", 2.24f, -2.10f, .95f, 1.34f, -1.26f, .345f, .42f,
            [new(2.24f, .64f), new(1.2f, .84f), new(.6f, .86f), new(-1.3f, .92f), new(-2.1f, .90f)],
            new(.98f, -1.70f, .78f), new(.02f, -.72f, .58f), 1.23f, [.72f, -.40f], [-.30f], Seats: SeatHeight.Low, Sill: .16f,
                Corner: .42f, Bow: .17f,
            Extras: CarExtras.Wing),
        new("Pickup", 2.35f, -2.55f, .95f, 1.50f, -1.62f, .39f, .48f,
            [new(2.35f, .98f), new(1.2f, 1.12f), new(-2.55f, 1.12f)],
            new(1.15f, -.52f, .84f), new(.55f, -.42f, .72f), 1.72f, [.86f, -.32f], [-.08f], Seats: SeatHeight.High, Sill: .34f,
                Corner: .30f, Bow: .14f,
            Extras: CarExtras.Bed),
    ];

    /// <summary>The van has one body from sill to roof, so its <c>Top</c> is the line below the windows.</summary>
    internal static readonly CarShape Van = new("Van", 2.35f, -2.55f, 1, 1.55f, -1.50f, .36f, .44f,
        [new(2.35f, 1.175f), new(-2.55f, 1.175f)],
        new(1.73f, -2.5f, .95f), new(.85f, -2.5f, .88f), 2.25f, [1.25f, .35f], [.55f], Sill: .26f, Corner: .26f, Bow: .10f,
        Seats: SeatHeight.High, Coach: CoachShape.Van);

    /// <summary>Centre of the blue lamp on the roof of a patrol car. The red one is its mirror image.</summary>
    internal Vector3 Beacon => new(.33f, Height + .13f, (Roof.X + Roof.Y) / 2);

    /// <summary>Returns the height of the body at a position along z, interpolated smoothly.</summary>
    internal float TopAt(float z)
    {
        var i = 1;
        while (i < Top.Length - 1 && z < Top[i].X)
            i++;
        var t = Math.Clamp((z - Top[i - 1].X) / (Top[i].X - Top[i - 1].X), 0, 1);
        return float.Lerp(Top[i - 1].Y, Top[i].Y, i == 1 ? t * (2 - t) : t * t * (3 - 2 * t));
    }

    /// <summary>Returns the height of the wheel arch at a position along z; 0 outside of the arches.</summary>
    internal float ArchAt(float z)
    {
        var away = MathF.Min(MathF.Abs(z - FrontAxle), MathF.Abs(z - RearAxle)) / Arch;
        return away >= 1 ? 0 : Sill + (Wheel + Arch - Sill) * MathF.Sqrt(1 - away * away);
    }
}
