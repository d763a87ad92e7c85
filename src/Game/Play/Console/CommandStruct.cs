namespace Veyra.Play.Console;

/// What a button of the console writes, and says.
public readonly record struct CommandStruct(string Command, string Sample, string Description, string Detail);
