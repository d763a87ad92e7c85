namespace CitySim.Traffic.Wheels;

/// <summary>Simulates the engine and the gears of a car.</summary>
public struct VehicleEngine : IComponent
{
    /// <summary>Greatest force in newtons per kilogram of the car.</summary>
    const float Force = 4;

    /// <summary>Greatest power in watts per kilogram of the car.</summary>
    const float Power = 32;

    /// <summary>Speeds in metres per second up to which each gear is used.</summary>
    static ReadOnlySpan<float> Tops => [4.5f, 8.5f, 13, 30];
    /// <summary>Share of the lower gear's top speed below which the driver shifts down.</summary>
    const float ShiftsDown = 0.7f;
    /// <summary>Seconds that shifting takes.</summary>
    const double Shifting = 0.3;

    /// <summary>Rate per second at which the revolutions follow the wheels.</summary>
    const float Following = 8;

    int gear;
    double shiftsUntil;

    /// <summary>Engine revolutions from 0 (idle) to 1 (where the driver shifts up).</summary>
    public float Revs { get; private set; }

    /// <summary>Returns the greatest force in newtons per kilogram at this speed.</summary>
    public static float ForceAt(float speed) => MathF.Min(Force, Power / MathF.Max(speed, 1));

    /// <summary>Returns the engine of a car that already drives at this speed.</summary>
    public static VehicleEngine At(float speed)
    {
        var gear = 0;
        while (gear < Tops.Length - 1 && speed > Tops[gear])
            gear++;
        return new VehicleEngine { gear = gear, Revs = speed / Tops[gear] };
    }

    /// <summary>Updates gear and revolutions. Returns true while the driver shifts up and gives no throttle.</summary>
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
