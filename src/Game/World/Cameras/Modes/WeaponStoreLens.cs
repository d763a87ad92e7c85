namespace Veyra.World.Cameras;

/// <summary>Distance from which the camera of the gun shop shows a weapon.</summary>
public enum WeaponStoreLens { Normal, Focus, CloseUp, None }
