namespace Veyra.Gameplay.Modules.BigWorld;

/// How near a weapon is looked at.
public enum WeaponStoreLens { Normal, Focus, CloseUp, None }
