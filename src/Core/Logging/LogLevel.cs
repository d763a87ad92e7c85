/*
 * Ranks severities upward; MLog also uses the values as indexes into LevelLetters.
 */
namespace Core.Logging;

public enum LogLevel : byte { Debug, Info, Warning, Error, All }
