namespace Veyra.World.Combat;

/// Where a bullet has met somebody.
public enum BodyPartType { Head, Trunk, ArmAndLeg }
