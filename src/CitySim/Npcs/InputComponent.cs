namespace CitySim.Npcs;

/// <summary>Wanted movement along x and z, with length 1 for full speed, and the direction of aim. Zero means none.</summary>
public struct InputComponent : IComponent
{
    public Vector2 MovingInput;
    public Vector3 ShootDirection;
}
