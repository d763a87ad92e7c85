namespace Engine.Platform;

/// <summary>Thrown if the computer lacks something that the game needs. The message tells the player what to do.</summary>
public sealed class PlatformException(string message) : Exception(message);
