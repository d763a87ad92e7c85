namespace Veyra.World.Cameras;

/// <summary>Distance from which a weapon is shown.</summary>
public enum WeaponStoreLens { Normal, Focus, CloseUp, None }
