namespace Veyra.World.Combat;

/// <summary>Part of the body that a bullet has hit.</summary>
public enum BodyPartType { Head, Trunk, ArmAndLeg }
