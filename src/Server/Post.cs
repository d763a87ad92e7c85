namespace Veyra.Server;

/// Where one of the gang stands, who he is, where he looks in degrees, and his row of the table Weapon.
sealed record Post(string Name, float X, float Y, float Z, float Turn, int Weapon)
{
    internal Vector3 Place => new(X, Y, Z);
}
