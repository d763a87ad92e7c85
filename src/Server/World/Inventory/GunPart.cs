namespace Veyra.Server.World;

/// <summary>A part of a gun.</summary>
/// <param name="Place">Where it is mounted: a GunAppendixPartType.</param>
/// <param name="Part">The row of the table GunAppendix.</param>
readonly record struct GunPart(int Place, int Part);
