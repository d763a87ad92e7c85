namespace CitySim.Gameplay;

/// What places the crosshair: the direction alone, the direction and whoever is there, or a point on the ground.
public enum ShootDirectionSource { Joystick, CrossHair, Mouse }
