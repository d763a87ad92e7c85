namespace City.Rooms;

/// <summary>The car dealer's showroom: a turntable on which one car at a time is shown, and a desk for orders.</summary>
sealed class Showroom : ShopRoom
{
    /// <summary>Row of the car dealer in both tables, Shop and VehicleShop.</summary>
    const int Dealer = 13;

    /// <summary>Row of the table VehicleProduct that is shown until the player chooses another.</summary>
    const int Sports = 5;

    /// <summary>Place of the shown car, which is turned to the light of the door.</summary>
    internal static readonly Vector3 Table = new(0.25f, 0.1f, -5.05f);
    internal const float Turn = 58;

    static readonly Vector3 desk = new(-1.65f, 0, -1.5f);
    const float Radius = 2.35f;

    /// <summary>Camera of a buyer. The car is at the left of the picture, beside the card with its price.</summary>
    internal static readonly Vector3 Eye = new(2.2f, 1.75f, -1.4f), Target = new(-0.8f, 0.55f, -5.05f);

    protected override int[] ShopIds => [Dealer];

    internal override Vector3? Keeper => desk - new Vector3(0.45f, 0, 0.7f);

    protected override Vector3 Service => new(0.9f, 0, -1.7f);

    protected override IEnumerable<object> Furnish() =>
    [
        Put("Dealer", new Vector3(0.7f, 1, -1.6f), 0,
            Component("BoxCollider", ("Size", Numbers(new Vector3(4.2f, 2, 2.1f))), ("IsTrigger", true)),
            Component("VehicleStoreData", ("VehicleShopId", Dealer), ("Stand", "Stand"), ("Parked", "Parked"), ("CameraTarget", "Camera"))),
        Put("Beside", new Vector3(0.25f, 1, -3.3f), 0,
            Component("BoxCollider", ("Size", Numbers(new Vector3(4.4f, 2, 1.2f))), ("IsTrigger", true)),
            Component("VehicleProductPlace", ("VehicleShopId", Dealer), ("VehicleProductId", Sports), ("CameraTarget", "Camera"))),
        Put("Parked", Table, Turn, Component("ShownVehicle", ("VehicleProductId", Sports))),
        Put("Stand", Table, Turn), Film(Eye, Target),
    ];

    protected override void Draw()
    {
        Surface(new Vector3(Right, Floor, -Front), new Vector3(0, 0, -Depth), new Vector3(Width, 0, 0), 6, 7,
            static (column, row) => (row + column) % 2 == 0 ? 0xEDE8DF : 0xE3DCD0);
        DrawWalls(side: 0xF2EEE6, lower: 0xF2EEE6, back: 0x2F4A5E, ceiling: 0xFAF7F1);
        S.With(0x3A4650, SurfaceKind.Metal).Lathe(Table with { Y = 0 }, 40, (Radius + 0.06f, 0), (Radius + 0.06f, 0.07f), (Radius, 0.1f));
        S.With(0x9FB0B8).Lathe(Table with { Y = 0 }, 40, (Radius, 0.1f), (0, 0.1f));
        Block(Table with { Y = 0.05f }, new Vector3(Radius * 1.6f, 0.1f, Radius * 1.6f));
        // The collider of the shown car. Solids can't be turned, so several small ones follow the turned car.
        for (var along = -1.4f; along < 1.6f; along += 0.49f)
            Block(Table + Vector3.Transform(new Vector3(0, 0.6f, along), Angles.ToRotation(new Vector3(0, Turn, 0))),
                new Vector3(1.4f, 1.2f, 1.4f));
        S.With(Paints.Marigold, SurfaceKind.Lamp)
            .Letters("MOTOR HALL", new Vector3(0, 2.45f, Back + 0.03f), -Vector3.UnitX, Vector3.UnitY, 0.34f);
        foreach (var x in new[] { -1.9f, 0, 1.9f })
            S.With(0xFFF6E0, SurfaceKind.Lamp).Box(new Vector3(x, Height - 0.03f, -4.4f), new Vector3(0.14f, 0.03f, 4.6f));
        DrawDesk(desk);
        DrawPlant(new Vector3(Left - 0.35f, 0, -0.85f), 1);
    }

    void DrawDesk(Vector3 middle)
    {
        S.With(0xF3E6D0).Box(middle + new Vector3(0, 0.37f, 0), new Vector3(1.5f, 0.74f, 0.6f), Round(0.02f));
        S.With(0x2F4A5E).Box(middle + new Vector3(0, 0.76f, 0), new Vector3(1.6f, 0.05f, 0.7f), Round(0.015f));
        S.With(0x23262D).Box(middle + new Vector3(0.3f, 0.98f, 0), new Vector3(0.46f, 0.3f, 0.03f), Round(0.012f));
        S.With(Paints.Coral).Box(middle + new Vector3(-0.4f, 0.83f, 0.02f), new Vector3(0.3f, 0.09f, 0.14f), Round(0.03f));
        Block(middle + new Vector3(0, 0.5f, 0), new Vector3(1.6f, 1, 0.7f));
    }
}
