namespace Veyra.Server.World;

/// <summary>A property of a single thing, such as its appraised price.</summary>
/// <param name="Key">A gameplay flag.</param>
/// <param name="Value">A number whose meaning depends on the flag.</param>
readonly record struct Trait(int Key, double Value);
