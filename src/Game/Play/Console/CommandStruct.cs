namespace Veyra.Play.Console;

/// <summary>A console command: its name, sample arguments, the text of its button and a longer explanation.</summary>
public readonly record struct CommandStruct(string Command, string Sample, string Description, string Detail);
