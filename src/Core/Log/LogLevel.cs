/*
 * Ranks log levels by rising severity, with All above Error.
 */
namespace Veyra.MLogRuntime;

public enum LogLevel : byte { Debug, Info, Warning, Error, All }
