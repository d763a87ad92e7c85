namespace City.Vehicles;

/// A bicycle, scooter or motorbike: where its parts are, where somebody holds on, and what it can do. Places are metres from the ground
/// between its wheels, those of hands and feet on the right.
sealed record TwoWheeler(string Name, Action<Shaper, Detail, bool> Body, Action<Shaper, Detail, bool> Fork, float Wheel, float Tyre)
{
    /// Along z.
    internal required float Front, Rear;

    /// Where the handlebar turns, and the degrees by which its axis leans back.
    internal required Vector3 Head;
    internal required float Rake;

    internal required Vector3 Saddle, Grip, Foot;
    internal Vector3? Pillion, PillionFoot;

    /// Where goods ride; null without one.
    internal Vector3? Rack;

    /// Kilograms, metres a second, and metres a second squared.
    internal required float Mass, TopSpeed, Acceleration;

    /// Kilometres an hour at which each gear ends.
    internal int[] Gears = [40];

    /// Null for a motor.
    internal Vector3? Crank;

    internal float Lock = 30;

    /// <summary>What moves with the wheels; null for a stiff frame.</summary>
    internal Suspension? Suspension;

    /// All of it, as it stands in the street.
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
