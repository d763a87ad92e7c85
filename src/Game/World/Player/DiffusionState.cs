namespace Veyra.World.Player;

/// <summary>Movement of a shooter, which affects the spread of the gun.</summary>
public enum DiffusionState { Crouch, CrouchWalk, Slide, Stand, Run, Jump, Sprint }
