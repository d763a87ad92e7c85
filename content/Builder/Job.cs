namespace Content;

/// One file to cook, or one recipe. The key changes when the result might.
sealed record Job(string Name, string Key, Action<IOutput> Make);
