namespace City.Vehicles;

/// <summary>
/// A bicycle, scooter or motorbike: places of its parts and of the rider's hands and feet, and its power. Places are in metres from the
/// ground between the wheels; those of hands and feet are on the right.
/// </summary>
sealed record TwoWheeler(string Name, Action<Shaper, Detail, bool> Body, Action<Shaper, Detail, bool> Fork, float Wheel, float Tyre)
{
    /// <summary>Positions of the two axles along z.</summary>
    internal required float Front, Rear;

    /// <summary>Place around which the handlebar turns.</summary>
    internal required Vector3 Head;

    /// <summary>Angle in degrees by which the steering axis leans back.</summary>
    internal required float Rake;

    internal required Vector3 Saddle, Grip, Foot;
    internal Vector3? Pillion, PillionFoot;

    /// <summary>Place of carried goods; null without a rack.</summary>
    internal Vector3? Rack;

    /// <summary>Mass in kilogrammes.</summary>
    internal required float Mass;

    /// <summary>Top speed in metres a second.</summary>
    internal required float TopSpeed;

    /// <summary>Acceleration in metres a second squared.</summary>
    internal required float Acceleration;

    /// <summary>Speeds in km/h at which the gears end.</summary>
    internal int[] Gears = [40];

    /// <summary>Place of the pedals' crank; null for vehicles with a motor.</summary>
    internal Vector3? Crank;

    internal float Lock = 30;

    /// <summary>The moving parts of the suspension; null for a rigid frame.</summary>
    internal Suspension? Suspension;

    /// <summary>Draws the parked vehicle.</summary>
    internal void Draw(Shaper shaper, Detail detail) => Draw(shaper, detail, isDriven: false);

    internal void Draw(Shaper shaper, Detail detail, bool isDriven)
    {
        Body(shaper, detail, isDriven);
        Fork(shaper, detail, isDriven);
        Suspension?.Draw(shaper, detail);
        foreach (var z in new[] { Front, Rear })
            TwoWheelers.DrawWheel(shaper, detail, new Vector3(0, Wheel, z), Wheel, Tyre);
        if (Crank is not { } crank)
            return;
        TwoWheelers.DrawCrank(shaper, detail, crank);
        foreach (var side in new[] { 1, -1 })
            TwoWheelers.DrawPedal(shaper, crank + TwoWheelers.PedalAt(side));
    }
}
