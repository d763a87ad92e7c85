namespace Content;

/// One file to cook, or one recipe, which has no source file. The key changes when the result might.
sealed record Job(string Name, string Key, string? Source, Action<IOutput> Make);
