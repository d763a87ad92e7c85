namespace Engine;

public static class EngineObjectExtensions
{
    /// The object, or null when it was destroyed.
    public static T? Alive<T>(this T? target) where T : EngineObject => target is { IsDestroyed: false } ? target : null;
}
