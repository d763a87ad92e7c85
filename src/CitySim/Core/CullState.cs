namespace CitySim.Core;

/// How near something is to the player's camera. Outside Uninitialized exactly one tag of its owner is on.
public enum CullState : sbyte
{
    Culled = -1,
    Uninitialized = 0,
    InViewOfCamera = 1,
    CloseToCamera = 3,
}
