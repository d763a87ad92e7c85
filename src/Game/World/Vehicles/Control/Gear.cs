namespace Veyra.World.Vehicles;

public sealed class Gear
{
    public float maxRatio;

    /// <summary>Speeds in kilometres per hour: the highest in this gear, and the one at which the next gear follows.</summary>
    public int maxSpeed, targetSpeedForNextGear;

    /// <summary>How slowly the engine speeds up and slows down in this gear.</summary>
    public float engineInertiaUp = 0.1f, engineInertiaDown = 0.15f;
}
