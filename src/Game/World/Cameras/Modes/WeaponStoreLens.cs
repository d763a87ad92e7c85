namespace Veyra.World.Cameras;

/// <summary>How close the camera of the gun shop is to the weapon that it shows.</summary>
public enum WeaponStoreLens { Normal, Focus, CloseUp, None }
