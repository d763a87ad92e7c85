namespace Veyra.Play.Console;

/// <summary>A button of the console: the command that it writes, sample arguments, its caption and a longer explanation.</summary>
public readonly record struct CommandStruct(string Command, string Sample, string Description, string Detail);
