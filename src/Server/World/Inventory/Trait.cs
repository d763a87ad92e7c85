namespace Veyra.Server.World;

/// <summary>Something that is known of a thing, such as the price that an appraisal has shown.</summary>
/// <param name="Key">A gameplay flag.</param>
/// <param name="Value">Its meaning depends on the flag.</param>
readonly record struct Trait(int Key, double Value);
