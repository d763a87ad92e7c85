namespace Content;

/// <summary>
/// The work of cooking one file, or of running one recipe, which has no source file. The key changes when the result might change.
/// </summary>
sealed record Job(string Name, string Key, string? Source, Action<IOutput> Make);
