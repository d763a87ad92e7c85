namespace Veyra.World.Vehicles;

/// <summary>An aircraft that can be damaged by an impact.</summary>
interface IAircraft
{
    /// <summary>Called for an impact at this speed in metres per second. Returns true if the aircraft explodes.</summary>
    bool Hit(float speed);
}
