namespace Veyra.Server;

/// <summary>A member of the gang: name, position, direction in degrees, and the row of the table Weapon.</summary>
sealed record Post(string Name, float X, float Y, float Z, float Turn, int Weapon)
{
    internal Vector3 Place => new(X, Y, Z);
}
