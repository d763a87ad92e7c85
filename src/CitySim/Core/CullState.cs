namespace CitySim.Core;

/// <summary>
/// How near an entity is to the player's camera. In every state but Uninitialized, exactly one of the three culling tags is on.
/// </summary>
public enum CullState : sbyte
{
    Culled = -1,
    Uninitialized = 0,
    InViewOfCamera = 1,
    CloseToCamera = 3,
}
