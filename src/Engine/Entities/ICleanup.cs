namespace Engine.Entities;

/// <summary>
/// A component that outlives its entity. A destroyed entity keeps only its cleanup components and disappears when the last of them is
/// removed.
/// </summary>
public interface ICleanup : IComponent;
