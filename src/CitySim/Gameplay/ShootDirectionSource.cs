namespace CitySim.Gameplay;

/// <summary>
/// Decides how the crosshair is placed: by direction only, by direction with snapping to targets, or at a point on the ground.
/// </summary>
public enum ShootDirectionSource { Joystick, CrossHair, Mouse }
