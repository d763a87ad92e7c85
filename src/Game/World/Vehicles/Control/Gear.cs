namespace Veyra.World.Vehicles;

public sealed class Gear
{
    public float maxRatio;

    /// Kilometres an hour.
    public int maxSpeed, targetSpeedForNextGear;

    /// How slowly the engine gains and loses speed in it.
    public float engineInertiaUp = 0.1f, engineInertiaDown = 0.15f;
}
