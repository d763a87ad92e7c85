namespace Veyra.World.Cameras;

/// How near a weapon is looked at.
public enum WeaponStoreLens { Normal, Focus, CloseUp, None }
