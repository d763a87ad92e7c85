namespace Engine.Platform;

/// The machine lacks something that the game can't do without. The message tells the player what to do.
public sealed class PlatformException(string message) : Exception(message);
