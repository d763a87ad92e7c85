namespace CitySim.Traffic.Wheels;

/// The engine of a car and its gears.
public struct VehicleEngine : IComponent
{
    /// Newtons at most for each kilogram of the car, and watts.
    const float Force = 4, Power = 32;

    /// Metres a second at which drivers shift up from each gear, the share of them at which they shift back, and how long they need.
    static ReadOnlySpan<float> Tops => [4.5f, 8.5f, 13, 30];
    const float ShiftsDown = 0.7f;
    const double Shifting = 0.3;

    /// How fast the revolutions follow the wheels, in shares a second.
    const float Following = 8;

    int gear;
    double shiftsUntil;

    /// From 0 when it idles to 1 where one shifts up.
    public float Revs { get; private set; }

    /// Newtons for each kilogram that it can give at this speed.
    public static float ForceAt(float speed) => MathF.Min(Force, Power / MathF.Max(speed, 1));

    /// Of a car that is that fast already.
    public static VehicleEngine At(float speed)
    {
        var gear = 0;
        while (gear < Tops.Length - 1 && speed > Tops[gear])
            gear++;
        return new VehicleEngine { gear = gear, Revs = speed / Tops[gear] };
    }

    /// While it is true, its driver has his foot off the throttle.
    public bool Shift(float speed)
    {
        var wanted = gear < Tops.Length - 1 && speed > Tops[gear] ? gear + 1
            : gear > 0 && speed < Tops[gear - 1] * ShiftsDown ? gear - 1 : gear;
        if (wanted > gear)
            shiftsUntil = Time.Now + Shifting;
        gear = wanted;
        Revs += (speed / Tops[gear] - Revs) * MathF.Min(1, Following * Time.Delta);
        return Time.Now < shiftsUntil;
    }
}
