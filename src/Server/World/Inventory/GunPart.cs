namespace Veyra.Server.World;

/// <summary>A part of a gun.</summary>
/// <param name="Place">Place on the gun, as a GunAppendixPartType.</param>
/// <param name="Part">Row of the table GunAppendix.</param>
readonly record struct GunPart(int Place, int Part);
