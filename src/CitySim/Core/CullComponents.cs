namespace CitySim.Core;

/// <summary>Holds how near the entity is to the player. While it is switched off, the state no longer changes.</summary>
public struct CullStateComponent : IEnableable
{
    public CullState State;
}

/// <summary>On if the entity is so far away that it isn't simulated.</summary>
public struct CulledEventTag : IEnableable;

/// <summary>On if the entity is near enough to be simulated, but too far away to be seen well.</summary>
public struct InPermittedRangeTag : IEnableable;

/// <summary>On if the entity is near enough to be seen well.</summary>
public struct InViewOfCameraTag : IEnableable;

/// <summary>Marks the entity from whose place all culling distances are measured.</summary>
public struct CullPointTag : IComponent;
