/*
 * Ranks levels by verbosity: MLog admits levels with values up to its own.
 */
namespace Core.Logging.Direct;

public enum LogLevel { None = 0, Error = 1, Warning = 2, Info = 3, Debug = 5, All = 9 }
