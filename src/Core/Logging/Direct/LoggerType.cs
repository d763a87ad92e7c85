/*
 * Lists the kinds that ILogger implementations report through their LoggerType property.
 */
namespace Core.Logging.Direct;

public enum LoggerType { Engine = 0, MLog = 1, File = 2 }
