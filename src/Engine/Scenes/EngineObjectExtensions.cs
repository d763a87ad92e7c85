namespace Engine;

public static class EngineObjectExtensions
{
    /// <summary>Returns the object, or null if it was destroyed.</summary>
    public static T? Alive<T>(this T? target) where T : EngineObject => target is { IsDestroyed: false } ? target : null;
}
