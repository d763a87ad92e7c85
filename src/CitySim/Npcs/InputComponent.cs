namespace CitySim.Npcs;

/// What somebody wants in this frame: to walk along x and z, with a length of 1 as fast as he can, and to aim. Zero is nothing.
public struct InputComponent : IComponent
{
    public Vector2 MovingInput;
    public Vector3 ShootDirection;
}
