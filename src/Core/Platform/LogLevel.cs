/*
 * Ranks nothing; the value only tells the listeners of Log.Written, or the printed line, which
 * kind of entry it is.
 */
namespace Core;

public enum LogLevel { Info, Warning, Error, Exception }
