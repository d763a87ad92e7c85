namespace Veyra.World.Player;

/// How steady somebody holds a gun.
public enum DiffusionState { Crouch, CrouchWalk, Slide, Stand, Run, Jump, Sprint }
