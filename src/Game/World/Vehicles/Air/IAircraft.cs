namespace Veyra.World.Vehicles;

/// <summary>What can fall out of the sky.</summary>
interface IAircraft
{
    /// <summary>Its body has hit something solid, at so many metres a second. Returns true if it explodes.</summary>
    bool Hit(float speed);
}
