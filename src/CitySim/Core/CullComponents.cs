namespace CitySim.Core;

/// Whose life depends on where the player is. Off: it stays as it is.
public struct CullStateComponent : IEnableable
{
    public CullState State;
}

/// Far away, so nothing happens there.
public struct CulledEventTag : IEnableable;

/// Near enough to live, too far to be looked at closely.
public struct InPermittedRangeTag : IEnableable;

public struct InViewOfCameraTag : IEnableable;

/// The place from which distances are measured.
public struct CullPointTag : IComponent;
